using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Base of an action module. Its public methods without arguments are the module's actions, named as clients name them.
/// An instance serves one request: it reads the form, changes the player and fills the reply, or throws a
/// <see cref="RefusalException"/>.
/// </summary>
internal abstract class GameAction
{
    /// <summary>What clients merge into the player's data and hand to the feature that asked.</summary>
    public JsonObject Reply { get; } = [];

    /// <summary>The reply lists changed currencies among the items too, for features that show what came.</summary>
    public bool CurrenciesAsItems { get; protected set; }

    /// <summary>What the reply says when the action ran to its end and its changes stay.</summary>
    public string Outcome { get; protected set; } = "ok";

    protected Transaction Tx { get; private set; } = null!;

    protected ActionForm Form { get; private set; } = null!;

    /// <summary>The sender; actions marked <see cref="AnonymousAttribute"/> have none.</summary>
    protected Player Player { get; private set; } = null!;

    protected SqlSession Sql => Tx.Sql;

    protected ActionServices Services => Tx.Services;

    protected GameTables Tables => Tx.Tables;

    /// <summary>Unix seconds.</summary>
    protected long Now => Tx.Now;

    public void Begin(Transaction tx, ActionForm form, Player? player) => (Tx, Form, Player) = (tx, form, player!);

    protected Bill NewBill() => new(Player, Tables);

    /// <summary>Something runs on, to an end that the client didn't know.</summary>
    protected static RefusalException TooEarly(string code, long end) =>
        new(code, new JsonObject { ["end_time"] = end });
}
