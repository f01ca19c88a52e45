namespace Movra.Game;

/// <summary>
/// Asks for confirmation before the player dissolves the alliance, leaves it or hands over the leadership.
/// </summary>
public class UIStrongestUnionDissolve : XUnionUI
{
    public const string Dissolve = "dissolve", Exit = "exit", Transfer = "transfer";

    private string type = "";
    private string uid = "";

    protected override bool IsForMembers => true;

    /// <param name="uid">The new leader's id. Only needed to hand over the leadership.</param>
    public static void Show(string type, string uid, string name = "") =>
        Open("StrongestUnionDissolveUI", "type", type, "uid", uid, "name", name);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (type, uid) = (e.ps.GetString("type"), e.ps.GetString("uid"));
        xWidget<Toggle>("konw").SetSilently(false);
        xButton("btn").SetEnabled(false);
        xLabel("Tip").Text = Text(
            type switch { Dissolve => "guild_dissolutionT", Exit => "guild_tips2", _ => "guild_downgradeYes" },
            Markup.Escape(e.ps.GetString("name")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xWidget<Toggle>("konw").Handlers.Add(isConfirmed => xButton("btn").SetEnabled(isConfirmed));
        OnTap("btn", Proceed);
    }

    private void Proceed()
    {
        switch (type)
        {
            case Dissolve:
                Union.DissolveUnion(null);
                break;
            case Exit when IsInCrossServerEvent:
                ShowMessage("msg_unable_exit_clan");
                break;
            case Exit:
                Union.QuitUnion(null);
                break;
            case Transfer:
                Union.DoTransfer("yes", uid, _ =>
                {
                    CloseUI();
                    Close(UIStrongestUnionFunction.Screen);
                    ReloadAllianceScreen();
                });
                break;
        }
    }
}
