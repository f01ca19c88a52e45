namespace Movra.Game;

/// <summary>
/// Base of the screens of the king's powers: all may look, only he may act. They open once their view has come.
/// </summary>
public abstract class KingScreen : RealmScreen
{
    public const int King = 1;

    protected int Kingdom => Args.GetInt("k");

    protected bool IsKing => Store.GetInt("lord.titleId") == King && RuledFrom(PlayerInfo.k_lord) == Kingdom;

    /// <summary>The lord whom the king has come to honour; empty when he has none in mind.</summary>
    protected string Favourite => Args.GetBool("isEdit") ? Args.GetString("uid") : "";

    /// <summary>What the server last told; the answer to each of the king's acts is a new one.</summary>
    protected JsonTree View => Args.SubTree("view");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Poll(Follow);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // A reign may begin or end meanwhile.
        RedrawOn(Follow, "lord.titleId");
    }

    /// <summary>
    /// Whose powers the king has where he meets a lord: abroad still those of his own kingdom.
    /// </summary>
    protected static int RuledFrom(int kingdom) => kingdom == PlayerInfo.k_lord ? World.GetHomeKid() : kingdom;

    protected static string NameOf(JsonTree lord) =>
        Markup.Escape(
            lord.GetString("gSN") is { Length: > 0 } tag ? $"[{tag}]{lord.GetString("name")}" : lord.GetString("name"));

    /// <summary>Asks for the view anew.</summary>
    protected abstract void Renew(UIEventCallback heard);

    /// <summary>Takes the view that an act has brought, and says that it is done.</summary>
    protected UIEventCallback Done(string? message) => WhileOpen(view =>
    {
        if (message != null)
            ShowMessage(message);
        Args["view"] = view;
        UpdateUI();
    });

    private void Follow() => Renew(Done(null));
}
