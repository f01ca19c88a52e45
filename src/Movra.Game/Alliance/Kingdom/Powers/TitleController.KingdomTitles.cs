namespace Movra.Game;

public partial class TitleController
{
    /// <summary>Returns the effects of a kingdom title, one per line.</summary>
    public static string GetTitleEffectDes(int titleId) =>
        string.Join('\n', WorldController.GetKingdomTitleBuffDes(titleId));

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_KINGDOM_TITLE_ID, this, OnUpdateKingdomTitleID);
    }

    /// <summary>Called when the king has given the player a title or taken it away; the id 0 means no title.</summary>
    private void OnUpdateKingdomTitleID(XEvent e) =>
        Object.GetPropController().UpdatePropertySet(new JsonTree { ["lord.titleId"] = e.ps.GetInt("KindomTitleId") });
}
