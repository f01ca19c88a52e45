using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// The tavern's lottery. Each type of draw is a row of "f_hero_call". This class credits the prizes itself, because the
/// reply only lists them.
/// </summary>
public class ZubLotteryController : XActorBehaviour
{
    private const string ChangedEvent = "update_lottery";
    private const string FriendDrawsTask = "23", AdvancedDrawsTask = "24";

    /// <summary>The number of requests for the tavern's state so far. All requests of this class contain it.</summary>
    private int openI;

    private PropController Store => Object.GetPropController();

    private ZubItemController Items => Object.GetZubItemController();

    /// <summary>Creates the record of a newly drawn hero. It is used until the server sends the full record.</summary>
    public static JsonTree SetHeroJson(JsonTree prize)
    {
        var (id, sword) = (prize.GetString("id"), prize.GetInt("sword"));
        var row = Row("hero", id);
        return JsonTree.Create(
            "id", id, "battle_on", 0, "lv", 1, "exp", 0, "star", prize.GetInt("star", 1), "max_star", 5,
            "military_lv", 1, "skills", JsonTree.Create(row.GetString("sk5"), 1, row.GetString("sk3"), 1), "lock", "",
            "skill_m", new JsonTree(), "quality", prize.GetInt("quality", 1), "brech", 0, "sword", sword,
            "fairy_", new JsonTree(), "hero_pos", 0, "soldier_id", "S1", "soldier_lv", 1, "soldier_num", 0,
            "soldier_max_num", 0, "fsword", sword, "soul_stone", 0);
    }

    /// <summary>Requests the state of the tavern, such as the number of free draws.</summary>
    public void ViewLottery(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("FeedAction.viewLottery", JsonTree.Create("openI", ++openI),
            (_, _, _, reply) =>
            {
                Store.UpdatePropertySet(new JsonTree { ["lottery"] = reply });
                ReloadAfter(reply.GetInt("free_top.time"));
                cb?.Invoke(reply);
            });

    /// <summary>Draws prizes and adds them to the player's items and heroes.</summary>
    public void Lottery(int type, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("FeedAction.lottery", JsonTree.Create("type", type, "openI", openI),
            (_, _, _, reply) =>
            {
                WeakGuideManager.lastLotteryType = type;
                var reward = reply.GetSubJsonTree("reward") ?? JsonTree.Empty;
                if (reply.ContainsKey("next_free_time"))
                    SaveFreeState(type is 1 or 2, reply, reward.Count);
                AddRewardData(reward);
                Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.TAVERN_LOTTERY, reward.Count);
                cb?.Invoke(reply);
                foreach (var (stone, count) in GetCounts(reply.GetSubJsonTree("soulstone_list")))
                    Items.SetItemData(stone, count);
            });

    /// <summary>Ends the waiting time for the free draw that otherwise costs friendship points.</summary>
    public void UpdataLotteryFreeState()
    {
        Store.UpdatePropertySet(new JsonTree { ["lottery.free_normal.time"] = 0 });
        GlobalManager.instance.eventService.FireEvent(ChangedEvent, JsonTree.Empty);
    }

    /// <summary>Adds drawn prizes to the player's items and heroes.</summary>
    public void AddRewardData(JsonTree rewardCfg)
    {
        var (items, changes) = (new JsonTree(), new JsonTree());
        var heroes = Store.GetSubJsonTree("heroView.had") ?? new JsonTree();
        foreach (var (_, entry) in rewardCfg.SubTrees())
        {
            if (entry.GetString("hero_idu").Length == 0)
            {
                items.AddInt(entry.GetString("id"), entry.GetInt("num"));
                continue;
            }
            heroes[entry.GetString("id")] = SetHeroJson(entry);
            changes["heroView.had"] = heroes;
            Store.SetInt64("lord.sword", Store.GetInt64("lord.sword") + entry.GetInt("sword"));
        }
        Items.AddItemData(items, false);
        Store.UpdatePropertySet(changes);
    }

    public bool hasFree()
    {
        if (TaskController.isGuiding)
            return false;
        return Store.GetBool("maincity.is_lottery_free") || IsFree("lottery.free_normal") || IsFree("lottery.free_top");

        bool IsFree(string record) => Store.GetInt(record + ".num") > 0 && Store.GetInt(record + ".time") == 0;
    }

    protected override void OnStart()
    {
        base.OnStart();
        ViewLottery(null);
    }

    private void ReloadAfter(int seconds) =>
        TimerMgr.instance.SetDelayTimer(this, nameof(ReloadAfter), seconds, () =>
            ViewLottery(static _ => GlobalManager.instance.eventService.FireEvent(ChangedEvent, JsonTree.Empty)));

    private void SaveFreeState(bool isFriends, JsonTree reply, int draws)
    {
        var record = isFriends ? "lottery.free_normal" : "lottery.free_top";
        var wait = reply.GetInt("next_free_time");
        if (isFriends)
            DelayCall(wait, _ => UpdataLotteryFreeState());
        else
            ReloadAfter(wait);
        Object.GetZubActivityController()
            .UpdateThemeActivityProgress(isFriends ? FriendDrawsTask : AdvancedDrawsTask, draws);
        Store.UpdatePropertySet(new JsonTree
        {
            [record + ".num"] = reply.GetInt("free_num"),
            [record + ".time"] = wait,
            ["maincity.is_lottery_free"] = false,
        });
        DelayCall(0.5f, static _ => GlobalManager.instance.eventService.FireEvent(ChangedEvent, JsonTree.Empty),
            "Error From ZubLotteryController.Lottery, ");
    }
}
