namespace Movra.Game;

/// <summary>The requests of the activities.</summary>
public partial class ZubActivityController : XActorBehaviour
{
    private PropController Store => Object.GetPropController()!;

    /// <summary>Cashes in a gift code.</summary>
    public void ActivateSerialNumber(int type, string code, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "FeedAction.activateSerialNumber", JsonTree.Create("type", type, "code", code), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Lays out bait, which calls a monster's lair near the city.</summary>
    public void RequestCallActivityLair(string item_id, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request(
            "WorldwarAction.callActivityLair", JsonTree.Create("item_id", item_id), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Whether there are still gifts for a new player's first days.</summary>
    public bool NoobViewIsOpen() =>
        Store.GetSubJsonTree("noobView.state") is not { } taken
            || taken.Count != (ConfigManager.GetConfig("payment_login_novice")?.Count ?? 0);

    /// <summary>How far a ranking of the celebration is: 1 running, 2 rewards are given, 3 over.</summary>
    public int CheckCelRankOpenState(int rankId)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        return Store.GetSubJsonTree($"celebration.{rankId}") is null ? 3
            : now < Store.GetInt("celebration.reward_time") ? 1
            : now >= Store.GetInt("celebration.end_time") ? 3 : 2;
    }

    /// <summary>Whether one of the two events of seven days runs. There are none yet.</summary>
    public bool SevenDayIsOpen(int flag) => false;

    /// <summary>Whether there are rewards left for signing in day by day.</summary>
    public bool LoginInsIsOpen() =>
        Store.GetSubJsonTree("login_days_fn") is { } days && days.GetKeys().Exists(day => days.GetInt(day) != 2);

    /// <summary>0 while the growth plan is closed, 1 open, 2 for those who see it on the main screen. There is none yet.</summary>
    public int CheckGrowthPlanIsShowMain() => 0;
}
