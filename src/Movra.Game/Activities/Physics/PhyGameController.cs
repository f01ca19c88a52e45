namespace Movra.Game;

/// <summary>
/// Restarts and ends the levels of the physics puzzle, which appear after some victories in the campaign.
/// </summary>
public class PhyGameController : XSmartBehaviour
{
    /// <summary>Whether a level is being played.</summary>
    public static bool IsPhyGaming { get; set; }

    public static void ReqGetReward(string id) =>
        GlobalManager.requestMgr.Request("FeedAction.getJiemiReward", JsonTree.Create("index", id),
            (_, _, _, _) => GlobalManager.main_actor!.GetPropController().SetInt("jiemi_taken." + id, 1));

    /// <summary>Restarts the current level from its template.</summary>
    public static void ResetCurGame()
    {
        EndCurGame();
        UIMgr.instance.ShowUI(UIPhyGameBase.panelName);
    }

    public static void EndCurGame()
    {
        if (UIMgr.instance.GetUI(UIPhyGameBase.panelName)?.GetComponent<XUI>() is not { } level)
            return;
        level.CloseUI();
        UIMgr.instance.DestoryUI(level);
    }

    internal static void Fire(string name, JsonTree? parameters = null) =>
        GlobalManager.instance.eventService.FireEvent(name, parameters);
}
