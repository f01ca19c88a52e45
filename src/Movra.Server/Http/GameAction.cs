using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Base of an action module. Its public methods without arguments are the module's actions, named as clients name them.
/// An instance serves one request: it reads the form, changes the player and fills the reply, or throws a
/// <see cref="Refusal"/>.
/// </summary>
internal abstract class GameAction
{
    /// <summary>What clients merge into the player's data and hand to the feature that asked.</summary>
    public JsonObject Reply { get; } = [];

    /// <summary>The reply lists changed currencies among the items too, for features that show what came.</summary>
    public bool CurrenciesAsItems { get; protected set; }

    /// <summary>What the reply says when the action ran to its end and its changes stay.</summary>
    public string Outcome { get; protected set; } = "ok";

    protected Turn Turn { get; private set; } = null!;

    protected ActionForm Form { get; private set; } = null!;

    /// <summary>The sender; actions marked <see cref="SignedOutAttribute"/> have none.</summary>
    protected Player Player { get; private set; } = null!;

    protected Rows Rows => Turn.Rows;

    protected ActionServices Services => Turn.Services;

    protected GameTables Tables => Turn.Tables;

    /// <summary>Unix seconds.</summary>
    protected long Now => Turn.Now;

    public void Begin(Turn turn, ActionForm form, Player? player) => (Turn, Form, Player) = (turn, form, player!);

    protected Bill NewBill() => new(Player, Tables);

    /// <summary>Something runs on, to an end that the client didn't know.</summary>
    protected static Refusal TooEarly(string code, long end) => new(code, new JsonObject { ["end_time"] = end });
}
