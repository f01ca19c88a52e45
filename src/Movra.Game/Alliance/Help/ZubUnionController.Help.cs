namespace Movra.Game;

// Members help each other to finish constructions, research and healing sooner, and earn alliance coins for it.
public partial class ZubUnionController
{
    /// <summary>
    /// The key of the player's setting for helping all members at once, without opening the list of requests.
    /// </summary>
    public const string FastHelpSetting = "union_help_fast";

    public const int CoinsPerHelp = 1000;

    private const string NobodyToHelp = "msg_clan_help_done", AlreadyHelped = "msg_clan_help_1";

    private ZubCityController CityController => Object.GetZubCityController();

    private bool IsUnlocked => Object.GetFeatureController().CheckFeatureIsUnlock("UNION");

    /// <summary>
    /// Whether the player can still ask the alliance to help with the given construction, research or healing.
    /// </summary>
    public bool CanHelpBuilding(string id, int help_type) => IsUnlocked && isJoinUnion && !QueueIsHelp(id, help_type);

    /// <summary>
    /// Whether to suggest joining an alliance, which could help with the given construction, research or healing.
    /// </summary>
    public bool CanHelpJoinUnion(string id, int help_type) =>
        IsUnlocked && CityController.HelpJoinUnionFlag && !QueueIsHelp(id, help_type);

    /// <summary>Whether help has already been requested for the given work. Also true if no work is running.</summary>
    public bool QueueIsHelp(string id, int help_type) =>
        FindHelpableWork(id, help_type) is not { } work || work.GetInt("help") == 1;

    /// <summary>Asks the other members to send a resource.</summary>
    public void AskResSupport(string resID, XUIEventCallback? cb) =>
        Request("GroupAction.transportMe", JsonTree.Create("res_id", resID), ToCallback(cb));

    public void GetUnionHelpInfo(UIEventCallback? cb) =>
        Request("GroupAction.checkGroupHelp", [], cb, SetCheckGroupHelpDataWithHelpList);

    public void SetCheckGroupHelpData(JsonTree data) =>
        Store.UpdatePropertySet(new JsonTree { ["checkGroupHelp"] = data });

    public void SetCheckGroupHelpDataWithHelpList(JsonTree data) =>
        Store.UpdatePropertySet(
            new JsonTree { ["checkGroupHelp"] = data, ["group.help_list"] = data.GetSubJsonTree("help_list") ?? [] });

    /// <param name="cb">Also called if another member was quicker; the reply has no "group_gold" then.</param>
    public void helpOne(JsonTree msg, UIEventCallback? cb) =>
        RequestWithResultCode("GroupAction.helpOne", msg, (code, reply) =>
    {
        if (code == "ok")
            OnHelped(reply, 1, cb);
        else if (code == AlreadyHelped)
        {
            ShowMessage(NobodyToHelp);
            cb?.Invoke(reply);
        }
    });

    /// <summary>
    /// Helps all members at once if the player has chosen that setting, otherwise opens the list of requests.
    /// </summary>
    public void HelpAll(UIEventCallback? cb)
    {
        if (PlayerPrefsManager.GetInt(FastHelpSetting) == 1)
            ReqHelpAll(cb, fast: true);
        else
            UIStrongestUnionHelp.Show();
    }

    public void ReqHelpAll(UIEventCallback? cb, bool fast) =>
        RequestWithResultCode("GroupAction.helpAll", [], (code, reply) =>
    {
        if (code == "ok")
        {
            if (fast)
                FlowUnionGoldItem(reply.GetInt("help_num") * CoinsPerHelp);
            OnHelped(reply, reply.GetInt("help_num"), cb);
        }
        else if (code is NobodyToHelp or AlreadyHelped)
        {
            ShowMessage(NobodyToHelp);
            Mail.ClearRedByType(UnionRedPoint.Help);
            UIMgr.instance.OnEvent("StrongestUnionHelpUI", "Request");
        }
    });

    public void FlowUnionGoldItem(int count) =>
        UITaskReward.ShowGetRewardsFlowToTopLeft(JsonTree.Create("POINT_P", count), null, null);

    private void OnHelped(JsonTree reply, int helpCount, UIEventCallback? cb)
    {
        Store.UpdatePropertySet(new JsonTree
        {
            ["group.group_gold"] = reply.GetInt("group_gold"),
            ["group.group_gold_cur"] = reply.GetInt("group_gold_cur"),
        });
        Mail.UpdateUnionRed(reply.GetSubJsonTree("tipNum") ?? JsonTree.Empty);
        cb?.Invoke(reply);
        Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.UNION_MEMBER, helpCount);
        Object.GetZubActivityController().UpdateThemeActivityProgress("8", helpCount);
    }

    private JsonTree? FindHelpableWork(string id, int help_type) =>
        help_type != ZubCityController.HelpBuilding
        ? CityController.GetBuildByIdu(id) : CityController.TryGetBuildOnUpgradeQueenData(id);
}
