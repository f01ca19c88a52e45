namespace Movra.Game;

/// <summary>Shows a notice with a title and a message.</summary>
public class UIInvitationMessageBox : XUI
{
    public UIInvitationMessageBox() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="data">"tip" is the title and "message" the text; neither is translated.</param>
    public static void Show(JsonTree data) =>
        UIMgr.instance.ShowUI("InvitationMessageBoxUI", JsonTree.Create("data", data));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xLabel("tip").Text = e.ps.GetString("data.tip");
        xLabel("Message").Text = e.ps.GetString("data.message");
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn").SetListener(CloseUI);
    }
}
