namespace Movra.Game;

/// <summary>
/// Manages the war between kingdoms: its times, its kingdoms, and moving the castle to an enemy kingdom and back.
/// </summary>
public class CrossWarController : XActorBehaviour
{
    private const string TeleportItem = "TRANSFER_RANDOM";

    private bool m_isJoin;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private JsonTree WarData => Store.GetSubJsonTree("crossWarView") ?? JsonTree.Empty;

    /// <param name="type">The number of the ranking, "1" to "7".</param>
    public static void RequestCrossWarRank(string type, UIEventCallback? cb) =>
        Request("CrossWarAction.rankCrossList", JsonTree.Create("page_num", 200, "type", type, "page", 1), cb);

    /// <param name="type">"personal" or "union".</param>
    public static void RequestCrossWarScore(string type, UIEventCallback? cb) =>
        Request("CrossWarAction.scoreView", JsonTree.Create("type", type), cb);

    /// <summary>Returns the number of the kingdom for which the player fights, or 0 if no war is known.</summary>
    public int GetPreKid() => WarData.GetInt("pre_kid");

    /// <summary>
    /// Returns the kingdom for which the player fights, by which the map colours castles and armies. Returns 0 in the
    /// ancient realm, where the war between kingdoms doesn't count.
    /// </summary>
    public int GetWarKingdomOnMap() => GlobalManager.IS_ANCIENT ? 0 : GetPreKid();

    public void SetPreKid(int kid)
    {
        if (!WarData.IsEmpty)
            WarData.SetInt("pre_kid", kid);
    }

    /// <summary>Returns the server time at which the preparation phase begins.</summary>
    public int GetPreTime() => WarData.GetInt("pre_time");

    public int GetOpenTime() => WarData.GetInt("open_time");

    public int GetEndTime() => WarData.GetInt("end_time");

    /// <summary>Returns the server time at which the closing phase ends.</summary>
    public int GetTotalEndTime() => WarData.GetInt("total_end_time");

    /// <summary>Returns the server time at which all castles return to their own kingdoms.</summary>
    public int GetBackTime() => WarData.GetInt("back_time");

    /// <summary>Returns the kingdoms at war, the player's own first.</summary>
    public List<int> GetCrossWarKingdomList() => [.. WarData.GetIntList("pk_arr").OrderBy(kid => kid != GetPreKid())];

    public bool isCrossWarTime() => Now >= GetOpenTime() && Now < GetEndTime();

    /// <summary>Whether a war is in its preparation, battle or closing phase.</summary>
    public bool isCrossWarTotalTime() =>
        Now >= GetPreTime() && Now < GetTotalEndTime() && GetCrossWarKingdomList().Count > 1;

    /// <summary>Whether the player's castle is in an enemy kingdom.</summary>
    /// <param name="needUpdate">Whether to check again instead of returning the previous result.</param>
    public bool IsJoinCrossWar(bool needUpdate)
    {
        if (needUpdate && Store.GetInt("lord.k") is var castleKingdom)
            m_isJoin = GetPreKid() > 0 && castleKingdom != GetPreKid()
                && GetCrossWarKingdomList().Contains(castleKingdom);
        return m_isJoin;
    }

    /// <summary>
    /// Checks again whether the player's castle is in an enemy kingdom, and redraws the screens that show the war.
    /// </summary>
    /// <param name="updateTime">Whether to request the times of the war from the server.</param>
    public void UpdateCrossWarState(bool updateTime)
    {
        IsJoinCrossWar(true);
        Object.FindEventController()?.FireEvent(CommonEventName.UpdateCrossWarUI, JsonTree.Empty);
        if (updateTime && !WarData.IsEmpty)
            RequestCrossWarInfo(null);
    }

    public void RequestCrossWarInfo(UIEventCallback? cb) => Request("CrossWarAction.view", [], reply =>
    {
        Store.SetSubJsonTree("crossWarView", reply);
        UpdateCrossWarState(false);
        cb?.Invoke(reply);
    });

    public void RequestMoveInCrossWarKingdom(int kingdom) => UIResetLordGenius.Show(
        TeleportItem, TeleportItem,
        () => Object.Need<ZubSocketController>().SendOrder(
            ZubMsgNo.REQ_MOVE_RAND_IN_BATTLE_K, JsonTree.Create("k", kingdom, "itemId", TeleportItem)));

    /// <summary>Moves the castle back to its own kingdom after the player has confirmed it.</summary>
    public void RequestMoveOutCrossWarKingdom() => UIMgr.instance.ShowOKCancelMessageBox(
        Localization.Get("crossbattle_tips2"),
        () => StartRoutine(Object.GetZubBuffController().CheckTip(() => Send(ZubMsgNo.REQ_MOVE_OUT_BATTLE_K, []))),
        null);

    private static void Request(string action, JsonTree form, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) => cb?.Invoke(reply));

    private void Send(short message, JsonTree body) => Object.Need<ZubSocketController>().SendMsg(message, body);
}
