namespace Movra.Game;

/// <summary>
/// Manages the event calendar and its badges, the gift for the first payment, the expedition and the personal event.
/// </summary>
public partial class ActivityController : ActivityControllerBase
{
    private const string CalendarPath = "activityCalendar", FirstGiftPath = "first_pay_gift";
    private const float StageWidth = 0.333f, AlmostFull = 0.999f;

    public static void GetExpeditionData(UIEventCallback? cb) => Request("TaskAction.expeditionActivityView", cb);

    public static void GetExpeditionRankList(int page, int page_num, UIEventCallback? cb) =>
        Request("RankingAction.expeditionActRankView", cb, "page", page, "page_num", page_num);

    /// <summary>
    /// Returns how full the expedition's progress bar is, from 0 to 1. Each stage takes up an equal part of the bar.
    /// </summary>
    public static float GetExpeditionActivitySliderVal(JsonTree cfg, int scores, int stageCount)
    {
        var stageWidth = stageCount > 0 ? 1f / stageCount : 0.25f;
        var previous = 0;
        var fill = 0f;
        for (var i = 1; i <= (stageCount == -1 ? 3 : stageCount); i++)
        {
            if (cfg.GetSubJsonTree($"{i}") is not { } stage)
            {
                GlobalManager.LogException(new KeyNotFoundException("no such stage"), JsonTree.Create("subObject_k", i),
                    true, false);
                return 1;
            }
            var target = stage.GetInt("target");
            fill += target < scores ? stageWidth : stageWidth * (scores - previous) / Math.Max(1, target - previous);
            if (target >= scores)
                break;
            previous = target;
        }
        return fill >= AlmostFull ? 1 : fill;
    }

    public static float GetPersonalActivitySliderVal(JsonTree cfg, int scores, int stageCount)
    {
        var fill = 0f;
        for (var i = 1; i <= (stageCount == -1 ? 3 : stageCount); i++)
        {
            var target = cfg.GetInt($"target.{i}");
            fill += target < scores ? StageWidth : StageWidth * scores / Math.Max(1, target);
            if (target >= scores)
                break;
        }
        return fill >= AlmostFull ? 1 : fill;
    }

    /// <summary>Returns how many points are missing to the next target.</summary>
    public static int GetNextTargetScore(JsonTree cfg, int curScore) =>
        Enumerable.Range(1, 3).Select(i => cfg.GetInt($"target.{i}") - curScore)
            .FirstOrDefault(static missing => missing >= 0);

    public static JsonTree GetPersonalActivityCfg(int section, int rewardId) =>
        Table("personal_activity_reward").SubTrees()
            .Where(row => row.Key.AsNumber() == section).SelectMany(static row => row.Row.SubTrees())
            .LastOrDefault(reward => reward.Key.AsNumber() == rewardId).Row ?? new JsonTree();

    public void ActivityViewInfo(UIEventCallback? cb) => Request("AttackAction.activityView", cb);

    public void ActivityCalendar(UIEventCallback? cb) =>
        Send("AttackAction.activityCalendar", new JsonTree(), cb, reply =>
        {
            SetStored(CalendarPath + ".data", reply.GetSubJsonTree("data"));
            CheckActCalendarRed();
        });

    /// <summary>Marks a calendar entry as seen.</summary>
    public void UpdateCalendarRedTips(string id, int startTime, UIEventCallback? cb) => Send(
        "UserAction.updateCalendarRedTips", JsonTree.Create("id", id, "startTime", startTime), cb,
        _ => Store.SetInt($"{CalendarPath}.data.{id}.redTip", 0));

    /// <summary>
    /// Returns -1 before the first payment, 0 while the gift can be claimed, and 1 once it has been claimed.
    /// </summary>
    public int GetFirstPaymentGiftState() => Store.GetInt(FirstGiftPath, -1);

    public void SetFirstPaymentGiftState(int state) => Store.SetInt(FirstGiftPath, state);

    public string GetFirstPaymentGiftHeroID() => Table("payment_first_giving").Goods("reward.0")[0].id;

    /// <summary>Returns how many soul stones replace the gift's hero.</summary>
    public int GetFirstPaymentGiftHeroToSSNum() => Table("payment_first_giving").GetInt("to_ss_num");

    /// <summary>
    /// The contents of the gift for the first payment. A hero whom the player already has is replaced by soul stones.
    /// </summary>
    internal IEnumerable<ID_Count> FirstPaymentGift => Table("payment_first_giving").GroupedGoods().Select(good =>
        good.id == GetFirstPaymentGiftHeroID() && Object.GetHeroController().GetHeroByID(good.id) is not null
            ? new ID_Count(good.id + "S", GetFirstPaymentGiftHeroToSSNum())
            : good);

    public void GetFirstPaymentGift(UIEventCallback? cb) =>
        Send("FeedAction.getFirstPayReward", new JsonTree(), cb, reply =>
        {
            var goods = new JsonTree();
            foreach (var (key, row) in Table("payment_first_giving").SubTree("reward").SubTrees())
                if (key != "0" && row.GetFirstPair() is { } item)
                    goods[item.Key] = item.Value;
            Items.AddItemData(goods, true);
            var hero = GetFirstPaymentGiftHeroID();
            if (reply.GetBool("to_soul"))
                Items.AddItemData(hero + "S", GetFirstPaymentGiftHeroToSSNum());
            else
                Object.GetHeroController().AddHeroData(JsonTree.Create("id", hero, "sword", reply.GetInt("sword")));
            SetFirstPaymentGiftState(1);
        });

    public int GetRedPointCount() => Enum.GetValues<RED_POINT_TYPE>().Sum(GetRedPointCount);

    public int GetRedPointCount(RED_POINT_TYPE type) => type switch
    {
        RED_POINT_TYPE.ARENA => GetArenaBadgeCount("arena"),
        RED_POINT_TYPE.ANCIENT_ARENA => GetArenaBadgeCount("ancient_arena"),
        RED_POINT_TYPE.ANCIENT => RedPoints.GetAncientRedOpenState(GuideController.A_AncientWar) ? 1 : 0,
        _ => 0,
    };

    /// <summary>
    /// Whether a calendar entry is new and the player can use it: his castle has the required level, and he has an
    /// alliance if the event requires one.
    /// </summary>
    internal bool IsNew(JsonTree entry) => entry.GetInt("redTip") == 1
        && Object.GetZubCityController().castleLevel >= entry.GetInt("unLockBuildLv")
        && (entry.GetString("key") is not ("LEAGUE" or EventEntrance.Rebels)
            || Store.GetString("group.gid").Length > 0);

    /// <summary>Updates the badges of the event calendar.</summary>
    public void CheckActCalendarRed()
    {
        if (Store.GetSubJsonTree(CalendarPath + ".data") is not { } data || !IsUnlocked("ACTIVITY"))
            return;
        var entries = data.SubTrees().Select(static entry => entry.Row).ToList();
        var hasCountedBadge = UpdateEntryBadge("CROSS_ARENA", RED_POINT_TYPE.ARENA)
            | UpdateEntryBadge("ANCIENT_ARENA", RED_POINT_TYPE.ANCIENT_ARENA)
            | UpdateEntryBadge("ANCIENT", RED_POINT_TYPE.ANCIENT);
        // The badge for new entries has a key of its own, because the calendar's key is ignored while a key below it
        // has a badge.
        RedPoints.SetHandleState(CalendarPath + ".news", !hasCountedBadge && entries.Exists(IsNew));

        // Shows or hides an entry's badge. An event that isn't in the calendar gets no badge, because the player
        // couldn't open the event to clear it.
        bool UpdateEntryBadge(string key, RED_POINT_TYPE type)
        {
            var isOn = GetRedPointCount(type) > 0 && entries.Exists(entry => entry.GetString("key") == key);
            RedPoints.SetHandleState($"{CalendarPath}.{key}", isOn);
            return isOn;
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()
            ?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_ACT_STAGE, this, OnAllianceActSync);
        foreach (var path in (string[])[
            CalendarPath, "arena_attack_num", "ancient_arena_attack_num", "arena_reward_fn", "ancient_arena_reward_fn",
            "maincity.building_list.1.build_lv", "lord.lv", "group"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckActCalendarRed), this,
                _ => CheckActCalendarRed());
        foreach (var path in (string[])[AllianceEventPath, "group"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(CheckGroupActRed), this,
                _ => CheckGroupActRed());
        NextFrame(_ =>
        {
            CheckActCalendarRed();
            CheckGroupActRed();
        });
    }

    private int GetArenaBadgeCount(string arena) =>
        Store.GetInt(arena + "_attack_num") + (Store.GetInt(arena + "_reward_fn") == 1 ? 1 : 0);
}
