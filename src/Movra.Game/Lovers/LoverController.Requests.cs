using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

// Requests about companions.
public partial class LoverController
{
    private const string CupGameThemeTask = "22";
    private const int MaxLinesOnOnePage = 60, TargetPages = 10;

    private static readonly HashSet<string> s_currencies = ["G", "D", "W", "I", "S", "M", "HEP", "H_DUST", "R"];

    private TaskController Tasks => Object.GetTaskController();

    /// <summary>Animates the rewards in a reply, if there are any.</summary>
    public static void ShowGains(JsonTree reply)
    {
        JsonTree items = [], resources = [];
        foreach (var gain in reply.GetSubJsonTreeList("syncItem"))
            (s_currencies.Contains(gain.GetString("itemId")) ? resources : items)[gain.GetString("itemId")] =
                gain.GetInt("diff");
        if (reply.GetInt("EXP_L") > 0)
            items["EXP_L"] = reply.GetInt("EXP_L");
        if (!items.IsEmpty || !resources.IsEmpty)
            UITaskReward.ShowGetRewardsFlowToTopLeft(items, resources, null);
    }

    /// <summary>
    /// Reports the first time that a companion dances for the player. The server can't notice dances by itself.
    /// </summary>
    public void ReportFirstDance()
    {
        if (Tasks.GetGrowTaskProcessValue(GIRL_DANCE) == 0)
            Tasks.SetGrowthTask(GIRL_DANCE);
        MarkTaskDone(GIRL_DANCE);
    }

    public void AddLuck(int num) =>
        RequestChange("LadyAction.FindAddLucky", JsonTree.Create("item_id", LUCK_NUM_ITEM, "item_num", num),
            static _ => ShowMessage("word_suOperation"));

    public void AddFind(int item_num) =>
        RequestChange("LadyAction.FindRecoverTimes", CreateRefillForm(FIND_NUM_ITEM, item_num));

    public void AddCall(int item_num) =>
        RequestChange("LadyAction.CallRecoverTimes", CreateRefillForm(LOVE_DAN, item_num),
            static _ => UIMgr.instance.OnEvent("LoverUI", "UpdateInfo"));

    public void RequestFindOne(Action? failed = null) => RequestChange("LadyAction.FindOne", [], reply =>
    {
        MarkTaskDone(GIRL_FIND);
        // The street screen scrolls to the house of the meeting before it shows the story. If that screen is closed,
        // the story opens at once.
        if (UIMgr.instance.IsUIActive("SearchLoverUI"))
            UIMgr.instance.OnEvent("SearchLoverUI", "FindOne", reply);
        else
            UISearchLoverPlot.Show(reply);
        Tasks.UpdateDailyProgress(GIRL_FIND_DAILY, 1);
    }, failed);

    public void RequestFindAll(Action? failed = null)
    {
        var searches = GetCurFind();
        RequestChange("LadyAction.FindAll", [], reply =>
        {
            var finds = reply.GetSubJsonTreeList("Rewards");
            if (UIMgr.instance.IsUIActive("SearchLoverUI"))
                UIMgr.instance.OnEvent("SearchLoverUI", "FindAll", finds);
            else
                UISearchLover.ShowSummary(finds);
            Tasks.UpdateDailyProgress(GIRL_FIND_DAILY, searches);
        }, failed);
    }

    public void RequestEventTaskReward(string eventId, string choiceId) =>
        Request("TaskAction.getEventReward", JsonTree.Create("event_id", eventId, "choice_id", choiceId), reply =>
        {
            UIMgr.instance.PlaySound("sound/click_finish", OtherManager.Voice_Building_Task);
            ShowGains(reply);
            Tasks.AddGrowTaskProcessValue(LORD_EVENT, 1);
        });

    public void RequestGive(string loverId, string itemId, int num) =>
        RequestChange("LadyAction.Give", JsonTree.Create("id", loverId, "item_id", itemId, "item_num", num));

    public void RequestSkillAdd(string loverId, string skillId, int num, Action? failed = null) => RequestChange(
        "LadyAction.SkillAddCulture", JsonTree.Create("id", loverId, "skill_id", skillId, "num", num),
        static _ => ShowMessage("lover_42"), failed);

    public void RequestSkillLvUp(string loverId, string skillId) =>
        RequestChange("LadyAction.SkillUp", JsonTree.Create("id", loverId, "skill_id", skillId), static _ =>
            ShowMessage("lover_45"));

    public void RequestCallRand() => RequestChange("LadyAction.CallRand", [], reply =>
    {
        MarkTaskDone(GIRL_LOVE);
        UILoverCallRoom.Show(reply.GetSubJsonTreeList("CallIds"), isPaidVisit: false);
    });

    public void RequestCallOne(string id) => RequestChange("LadyAction.CallOne", JsonTree.Create("id", id), reply =>
    {
        MarkTaskDone(GIRL_LOVE);
        UILoverCallRoom.Show(reply.GetSubJsonTreeList("CallIds"), isPaidVisit: true);
        UIMgr.instance.CloseUI("LoverDetailsUI");
    });

    public void RequestCallAll() =>
        RequestChange("LadyAction.CallAll", [], reply => ShowCalls(reply.GetSubJsonTreeList("CallIds")));

    public void RequestChangeDress(string loverId, string dressId) => RequestChange(
        "LadyAction.UpdateSuit", JsonTree.Create("girlId", loverId, "suitId", dressId),
        static _ => UIMgr.instance.CloseUI("LoverDressUI"));

    public void RequestGuessRose(string loverId, int num, Action? failed = null) =>
        RequestChange("LadyAction.guessRose", JsonTree.Create("girlId", loverId, "num", num), reply =>
        {
            UIMgr.instance.OnEvent("LoverGameUI", "GameResult", reply.GetBool("guessResult"));
            Tasks.UpdateDailyProgress(LOVER_GAME, num);
            Object.GetZubActivityController().UpdateThemeActivityProgress(CupGameThemeTask, num);
        }, failed);

    public void RequestClearDressRed(string loverId) =>
        RequestChange("LadyAction.clearNewSuitCount", JsonTree.Create("girlId", loverId));

    public void RequestCheckNewLady(UIEventCallback? cb) => Request("LadyAction.checkNewLady", [], reply =>
    {
        UpdateLoverViewInfo(reply);
        if (reply.GetStringList("newLady") is [var joinedId, ..])
            UISearchLoverPlot.Show(
                JsonTree.Create("Id", joinedId, "Flag", 1, "syncItem", reply.GetSubJsonTreeList("syncItem")));
        cb?.Invoke(reply);
    });

    public void RequestChangeSex(string childId, UIEventCallback? cb) =>
        RequestChange("LadyAction.changeSex", JsonTree.Create("id", childId), cb);

    public void RequestResetSkill(string loverId, string skillId, UIEventCallback? cb) =>
        RequestChange("LadyAction.resetSkill", JsonTree.Create("id", loverId, "skill_id", skillId), cb);

    public void SetGuardHero(string girlid, string heroid, UIEventCallback? cb) =>
        Request("LadyAction.setGuardHero", JsonTree.Create("girlid", girlid, "heroid", heroid), reply =>
        {
            var lover = GetGirlInfo(girlid)!;
            (lover["GuardHeroID"], lover["D4"]) = (heroid, reply.GetInt("D4"));
            propCtl.UpdatePropertySet(new JsonTree { ["ladyInfo.PYList." + girlid] = lover });
            cb?.Invoke(reply);
        });

    private static void ShowMessage(string message) => UIMgr.instance.ShowMessage(message);

    private static JsonTree CreateRefillForm(string itemId, int count) =>
        count > 0 ? JsonTree.Create("item_id", itemId, "item_num", count) : JsonTree.Create("item_id", itemId);

    private static void Request(string action, JsonTree form, UIEventCallback? succeeded, Action? failed = null) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, _, reply) => succeeded?.Invoke(reply), failed: failed);

    private void RequestChange(string action, JsonTree form, UIEventCallback? succeeded = null,
        Action? failed = null) =>
        Request(action, form, reply =>
        {
            UpdateInfo(reply);
            succeeded?.Invoke(reply);
        }, failed);

    private void MarkTaskDone(TASK_SUB_TYPE task)
    {
        if (Tasks.GetGrowTaskProcessValue(task) == 0)
            Tasks.SetGrowTaskProcessValue(task, 1);
    }

    /// <summary>Shows visits as scenes, or as a list if there are too many.</summary>
    private void ShowCalls(List<JsonTree> calls)
    {
        if (calls.Count <= Table("kelda_rule").GetInt("call_num", 10))
        {
            UILoverCallRoom.Show(calls, isPaidVisit: false);
            return;
        }
        var lines = XUtil.Shuffled(calls).Select(call =>
            string.Format(CultureInfo.InvariantCulture, Localization.Get("love_point"), NameOf(call.GetString("Id")),
                GetHeartsPerVisit(call)));
        if (calls[^1].GetInt("Qual") > 0)
            lines = lines.Append(Localization.Get("child_born"));
        if (calls.Count <= MaxLinesOnOnePage)
            UIRule.Show(RULE_TYPE.COMMON, string.Join('\n', lines), "lover_21");
        else
            UIRule.Show([.. lines.Chunk(calls.Count / TargetPages).Select(static page => string.Join('\n', page))],
                "lover_21");
    }
}
