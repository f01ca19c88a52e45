namespace Movra.Game;

/// <summary>Manages the player's alliance, whose data is in the property store below "group".</summary>
public partial class ZubUnionController : XActorBehaviour
{
    public const int MaxCoinsPerPeriod = 50000;

    public static bool OPEN_UNION_MERGE => true;

    /// <summary>The record of the player's alliance; empty if he has none.</summary>
    public JsonTree group => Store.GetSubJsonTree("group") ?? new JsonTree();

    public string gid => Store.GetString("group.gid");

    public string gImg => Store.GetString("group.g_img");

    public string gname => Store.GetString("group.g_name");

    /// <summary>The player's rank, one of <see cref="UnionRank"/>.</summary>
    public int status => Store.GetInt("group.status");

    public int group_title_id => Store.GetInt("group.group_title_id");

    public bool isJoinUnion => gid != "";

    public bool IsLeader => status == UnionRank.Leader;

    public bool IsR4R5 => status is UnionRank.R4 or UnionRank.Leader;

    public bool IsManager => status is not (UnionRank.None or UnionRank.R1 or UnionRank.R2);

    /// <summary>Whether the player has already moved his castle to the alliance's area.</summary>
    public bool isMoveCastle => Store.GetInt("group.first_move_city") == 1;

    public int unionMergeState => Store.GetInt("group.merge_open");

    [NotInTemplate]
    public int PowerLimit
    {
        get => Store.GetInt("group.power_limit");
        set => Store.SetInt("group.power_limit", value, fireEvent: false);
    }

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private PropController Store => Object.GetPropController();

    private ZubEmailController Mail => Object.Need<ZubEmailController>();

    public static string GetUnionDutyIcon(int type) =>
        type switch { UnionRank.R1 => "R1", UnionRank.R2 => "R2", UnionRank.R3 => "R3", UnionRank.R4 => "R4",
        _ => "mengzhu" };

    /// <summary>
    /// Returns the name of a rank's column in the table "kelda_clan_power", which lists the rights of each rank.
    /// </summary>
    public static string GetClanSalary(int unionStatus) =>
        "clan_salary_" + unionStatus switch { UnionRank.Leader => 1, UnionRank.R4 => 2, UnionRank.R3 => 3,
            UnionRank.R2 => 4, _ => 5 };

    public static List<string> GetUnionTitleBuff(int union_title_id) =>
        [.. (ConfigManager.GetConfig("union_title", union_title_id) ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .SelectMany(static entry => UnionTexts.FormatBuffs(entry, "0.00%"))];

    public static string GetUnionTitleNameAndBuffDes(int union_title_id) =>
        string.Join('\n', GetUnionTitleBuff(union_title_id).Prepend(Localization.Get($"union_title_{union_title_id}")));

    /// <summary>Returns the time between two dates as text, in the largest unit that fits.</summary>
    public static string GetSecondsBetwenTo(DateTime d1, DateTime d2) =>
        (long)Math.Abs(Math.Floor((d2 - d1).TotalSeconds)) switch
        {
            < 60 and var seconds => UnionTexts.Format("clan_function_36", seconds),
            < 3600 and var seconds => UnionTexts.Format("clan_function_37", seconds / 60),
            < 86400 and var seconds => UnionTexts.Format("clan_function_38", seconds / 3600),
            var seconds => UnionTexts.Format("clan_function_39", seconds / 86400),
        };

    public JsonTree GetGroupInfo() => group;

    public bool IsShowImpeachVoteBtn() => Now < Store.GetInt("impeachView.voteEndTime");

    /// <summary>Whether there is a vote on impeaching the leader in which the player hasn't voted yet.</summary>
    public bool IsShowImpeachVoteRedPoint() => IsShowImpeachVoteBtn() && Store.GetInt("impeachView.myVote") == 0;

    public bool IsShowImpeachBtn() => GlobalManager.IS_NEW_MAP && status is (UnionRank.R3 or UnionRank.R4);

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetBool("group.posLinkClicked", false, fireEvent: false);
        var socket = Object.GetComponent<ZubMsgDispatch>();
        socket?.RegisterHandler(ZubMsgNo.ACK_GROUP_MEMBERS_SYNC, this, OnMemberSync);
        socket?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_RED_TIP, this, OnBadgeCounts);
        // Reloads the list of buildings when the server reports a change, because the map's panels need the current
        // list.
        socket?.RegisterHandler(ZubMsgNo.ACK_GROUP_BUILD_VIEW, this, _ => ReloadBuildings());
        Object.GetEventController().SetEventListener(ZubPropController.Resynced, this, OnResynced);
        Object.GetEventController().SetEventListener(ZubBridge.ResyncedAfterLoss, this, _ => ReloadBuildings());
    }

    private static void ShowMessage(string key, bool withIcon = false) => UIMgr.instance.ShowMessage(key, withIcon);

    /// <param name="apply">Applies the reply to the stored record; called before <paramref name="cb"/>.</param>
    private static void Request(string action, JsonTree form, UIEventCallback? cb, UIEventCallback? apply = null,
        bool showLoading = true) =>
            GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) =>
            {
                apply?.Invoke(reply);
                cb?.Invoke(reply);
            }, showLoading);

    /// <summary>
    /// Sends a request and calls the handler with the result code, whether the request succeeds or fails.
    /// </summary>
    private static void RequestWithResultCode(string action, JsonTree form, Action<string, JsonTree> handler,
        bool showLoading = true) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, code, reply) => handler(code, reply), showLoading,
            isHandleError: true);
}
