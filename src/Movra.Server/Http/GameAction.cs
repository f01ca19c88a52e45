using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Base of an action module. Each public method is an action that clients can call by name. An instance serves one
/// request: it reads the form, changes the player and fills the reply, or throws a <see cref="RefusalException"/>.
/// </summary>
internal abstract class GameAction
{
    /// <summary>
    /// The reply's content. Clients merge it into the player's data and pass it to the feature that sent the request.
    /// </summary>
    public JsonObject Reply { get; } = [];

    /// <summary>
    /// Whether the reply lists changed currencies among the items too, for features that show what the player received.
    /// </summary>
    public bool ListsCurrenciesAsItems { get; protected set; }

    /// <summary>
    /// The code in the reply's "msg" when the action completes. Unlike a <see cref="RefusalException"/>, a code other
    /// than "ok" doesn't undo the action's changes.
    /// </summary>
    public string ResultCode { get; protected set; } = "ok";

    protected Transaction Tx { get; private set; } = null!;

    protected ActionForm Form { get; private set; } = null!;

    /// <summary>The player who sent the request; null in actions marked <see cref="AnonymousAttribute"/>.</summary>
    protected Player Player { get; private set; } = null!;

    protected SqlSession Sql => Tx.Sql;

    protected TransactionServices Services => Tx.Services;

    protected GameTables Tables => Tx.Tables;

    /// <summary>The time of the transaction in Unix seconds.</summary>
    protected long Now => Tx.Now;

    public void Initialize(Transaction tx, ActionForm form, Player? player) => (Tx, Form, Player) = (tx, form, player!);

    protected Bill NewBill() => new(Player, Tables);

    /// <summary>
    /// Returns the refusal of a request that comes too early, because something such as a construction is still
    /// running. The reply contains the end time, so that the client can correct its own data.
    /// </summary>
    protected static RefusalException TooEarly(string code, long end) =>
        new(code, new JsonObject { ["end_time"] = end });
}
