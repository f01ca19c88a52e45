namespace Movra.Game;

// The events of a player's first days: gifts, login rewards, the gem lottery and the ranking contests.
public partial class ZubActivityController
{
    /// <summary>The states of a contest's goal.</summary>
    public const int GoalUnreached = 0, GoalClaimed = 1, GoalClaimable = 2;

    /// <summary>The phases of a contest.</summary>
    public const int ContestRunning = 1, ContestRewardPhase = 2, ContestOver = 3;

    private const int LastLoginDay = 30;

    /// <summary>
    /// The contests by type, except the payment contest. Each has the feature that unlocks it, the store path of the
    /// value that counts (such as the player's power), and the store path of the score: a copy of that value, which
    /// stops changing when the contest ends.
    /// </summary>
    private static readonly Dictionary<int, (string Feature, string ValuePath, string ScorePath)> s_contests = new()
    {
        [(int)UICelebration.eCelebrationRankType.POWER] = ("STRENGTH_RANK", Power, "celebration.1.sword"),
        [(int)UICelebration.eCelebrationRankType.LEVEL] = ("LORD_RANK", LordLevel, "celebration.2.lord_lv"),
        [(int)UICelebration.eCelebrationRankType.CASTLE] = ("CITY_RANK", CastleLevel, "celebration.3.city_lv"),
    };

    /// <summary>Returns the feature that unlocks a contest.</summary>
    public static string GetContestFeature(int type) =>
        s_contests.TryGetValue(type, out var contest) ? contest.Feature : "payment_rank";

    /// <summary>Adds a login day, and marks the next reward as claimable if the player now has enough days.</summary>
    public void UpdateLoginDay()
    {
        var days = Store.GetInt("login_days") + 1;
        Store.SetInt("login_days", days);
        var reached = Table("payment_login").SubTrees().FirstOrDefault(
            reward => Store.GetInt("login_days_fn." + reward.Key, -1) == 0
                && days >= reward.Row.GetInt("condition_day"));
        if (days <= LastLoginDay && reached.Key != null)
            Store.SetInt("login_days_fn." + reached.Key, 1);
    }

    /// <summary>Whether some gifts for a new player's first days are still unclaimed.</summary>
    public bool NoobViewIsOpen() => GetStored("noobView.state").Count != Table("payment_login_novice").Count;

    /// <summary>Updates the badge of the gifts for a new player's first days.</summary>
    public void CheckNoviceRedPoint() =>
        RedPoints.SetHandleState("celebration.novice", Table("payment_login_novice").SubTrees().Any(
            gift => Store.GetInt("noobView.state." + gift.Key) != Claimed
                && Store.GetInt("noobView.login_days") >= gift.Row.GetInt("condition")));

    public void GetNoobReward(int index, UIEventCallback? cb) =>
        Claim("FeedAction.getNoobReward", JsonTree.Create("index", index), cb, _ => ShowNoobReward(index));

    /// <summary>Marks a gift for a new player's first days as claimed.</summary>
    public void ShowNoobReward(int index) => Store.SetInt($"noobView.state.{index}", Claimed);

    /// <summary>Whether some rewards for login days are still unclaimed.</summary>
    public bool LoginInsIsOpen() =>
        GetStored("login_days_fn").GetKeys().Exists(index => Store.GetInt("login_days_fn." + index) != Claimed);

    /// <summary>Whether the login rewards are unlocked and some of them are still unclaimed.</summary>
    public bool CheckLoginInsIsOpen() => LoginInsIsOpen() && IsUnlocked("TOTALLOGIN");

    /// <summary>Updates the badge of the login rewards.</summary>
    public void CheckLoginInsRedPoint() => RedPoints.SetHandleState(
        "celebration.loginIns", CheckLoginInsIsOpen() && GetStored("login_days_fn").GetKeys().Exists(key =>
            Store.GetInt("login_days_fn." + key) is var state
            && (state == 1 || state == 0 && VipLevel >= Table("payment_login", key).GetInt("condition_vip"))));

    public bool GemLotteryIsOpen() => GetStored("gemLotteryView") is var view && view.GetInt("is_see") == 1
        && Now >= view.GetInt("start_time") && Now <= view.GetInt("end_time")
        && view.GetInt("draw_num") < view.GetInt("max_draw_num");

    /// <summary>Updates the badge of the gem lottery.</summary>
    public void CheckGemLotteryRedPoint() => RedPoints.SetHandleState(
        "celebration.gemLottery",
        GemLotteryIsOpen()
            && Store.GetInt("gemLotteryView.divine_num") >= Store.GetInt("gemLotteryView.divine_num_add"));

    public void GetGemLotteryView(XUIEventCallback? cb, Action? failed = null) =>
        Send("FeedAction.gemLotteryView", new JsonTree(), ToCallback(cb),
            reply => Store.SetSubJsonTree("gemLotteryView", reply), failed);

    public void GemLotteryDraw(XUIEventCallback? cb) => Request("FeedAction.gemLotteryDraw", ToCallback(cb));

    /// <summary>Returns the current phase of a contest.</summary>
    public int CheckCelRankOpenState(int rankId) =>
        Now < Store.GetInt($"celebration.{rankId}.reward_time") ? ContestRunning
        : Now < Store.GetInt($"celebration.{rankId}.end_time") ? ContestRewardPhase : ContestOver;

    /// <summary>Updates the badges of the contests.</summary>
    public void CheckCelebrationRankRedPoint()
    {
        foreach (var (type, contest) in s_contests)
            RedPoints.SetHandleState($"celebration.rank.{type}", GetCelCurValue(type) > 0 && IsUnlocked(contest.Feature)
                && Table("celebration", $"{type}")
                    .Keys.Any(goal => GetCelTakeState(type, goal.AsNumber()) == GoalClaimable));
    }

    /// <summary>Returns the player's score in a contest, such as his power.</summary>
    public int GetCelCurValue(int type) =>
        s_contests.TryGetValue(type, out var contest) ? Store.GetInt(contest.ScorePath) : 0;

    /// <summary>Whether the reward for a contest's goal has been claimed.</summary>
    public bool GetCelRewardHasGet(int type, int i) => Store.GetInt($"celebration.{type}.status.list.{i}") == 1;

    /// <summary>Returns the state of a contest's goal.</summary>
    public int GetCelTakeState(int type, int reward_index) => GetCelRewardHasGet(type, reward_index) ? GoalClaimed
        : GetCelCurValue(type) >= Table("celebration", $"{type}").GetInt($"{reward_index}.condition")
            ? GoalClaimable
            : GoalUnreached;

    public void GetCelebrationRankView(int type, int page, int page_num, UIEventCallback? cb) =>
        Request("RankingAction.celebrationRankView", cb, "type", type, "page", page, "page_num", page_num);

    public void GetCelebrationReward(int type, int index, UIEventCallback? cb) => Claim(
        "FeedAction.getCelebrationRewrad", JsonTree.Create("type", type, "index", index), cb,
        _ => Store.SetInt($"celebration.{type}.status.list.{index}", 1));

    private void WatchCelebration()
    {
        Listen("noobView", CheckNoviceRedPoint);
        Listen("gemLotteryView", CheckGemLotteryRedPoint);
        Listen("first_pay_gift", () => GetGemLotteryView(null));
        Listen("user_info.vip_lv", CheckLoginInsRedPoint);
        Listen("login_days_fn", CheckLoginInsRedPoint);
        Listen("celebration", CheckCelebrationRankRedPoint);
        foreach (var (type, contest) in s_contests)
            Listen(contest.ValuePath, () =>
            {
                if (CheckCelRankOpenState(type) == ContestRunning)
                    Store.SetInt(contest.ScorePath, Store.GetInt(contest.ValuePath));
            });
        DayBegan += () =>
        {
            Store.SetInt("noobView.login_days", Store.GetInt("noobView.login_days") + 1);
            UpdateLoginDay();
            GetGemLotteryView(null);
        };
    }
}
