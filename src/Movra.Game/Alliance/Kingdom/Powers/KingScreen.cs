namespace Movra.Game;

/// <summary>
/// Base class of the screens for the king's powers. All players can open them, but only the king can change anything.
/// Their data is loaded before they open.
/// </summary>
public abstract class KingScreen : RealmScreen
{
    public const int King = 1;

    protected int Kingdom => Args.GetInt("k");

    protected bool IsKing => Store.GetInt("lord.titleId") == King && GetRuledKingdom(PlayerInfo.k_lord) == Kingdom;

    /// <summary>The id of the player whom the king wants to honour; empty if he hasn't selected one.</summary>
    protected string RecipientId => Args.GetBool("isEdit") ? Args.GetString("uid") : "";

    /// <summary>The latest data from the server. The reply to each of the king's actions replaces it.</summary>
    protected JsonTree KingdomData => Args.SubTree("view");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Poll(Refresh);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Reloads the data when the player becomes king or loses the title.
        RedrawOn(Refresh, "lord.titleId");
    }

    /// <summary>
    /// If the player's castle stands in the given kingdom, returns his home kingdom, because a king abroad still rules
    /// only there. Otherwise returns the given kingdom.
    /// </summary>
    protected static int GetRuledKingdom(int kingdom) => kingdom == PlayerInfo.k_lord ? World.GetHomeKid() : kingdom;

    protected static string FormatName(JsonTree lord) =>
        Markup.Escape(
            lord.GetString("gSN") is { Length: > 0 } tag ? $"[{tag}]{lord.GetString("name")}" : lord.GetString("name"));

    /// <summary>Requests the latest data from the server.</summary>
    protected abstract void RequestKingdomData(UIEventCallback cb);

    /// <summary>
    /// Returns a callback that redraws the screen with the reply, and shows the given message if there is one.
    /// </summary>
    protected UIEventCallback CreateReplyHandler(string? message) => WhileOpen(view =>
    {
        if (message != null)
            ShowMessage(message);
        Args["view"] = view;
        UpdateUI();
    });

    private void Refresh() => RequestKingdomData(CreateReplyHandler(null));
}
