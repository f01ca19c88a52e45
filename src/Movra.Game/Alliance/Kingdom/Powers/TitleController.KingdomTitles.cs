namespace Movra.Game;

public partial class TitleController
{
    /// <summary>The effects of a kingdom's title, one a line.</summary>
    public static string GetTitleEffectDes(int titleId) =>
        string.Join('\n', WorldController.GetKingdomTitleBuffDes(titleId));

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_KINGDOM_TITLE_ID, this, OnUpdateKingdomTitleID);
    }

    /// <summary>The king has given the player a title or taken it away; 0 is none.</summary>
    private void OnUpdateKingdomTitleID(XEvent e) =>
        Object.GetPropController().UpdatePropertySet(new JsonTree { ["lord.titleId"] = e.ps.GetInt("KindomTitleId") });
}
