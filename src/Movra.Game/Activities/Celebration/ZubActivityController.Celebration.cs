namespace Movra.Game;

// The celebration of a player's first days: gifts, login rewards, the gem lottery and the races.
public partial class ZubActivityController
{
    /// <summary>The states of a race's goal.</summary>
    public const int GoalUnreached = 0, GoalClaimed = 1, GoalDue = 2;

    /// <summary>The feature that each race needs, by its type.</summary>
    public static string RankFeature(int type) =>
        type switch { 1 => "STRENGTH_RANK", 2 => "LORD_RANK", 3 => "CITY_RANK", _ => "payment_rank" };

    /// <summary>Whether there are still gifts for a new player's first days.</summary>
    public bool NoobViewIsOpen() => Stored("noobView.state").Count != Table("payment_login_novice").Count;

    public void CheckNoviceRedPoint() => RedPoints.SetHandleState("celebration.novice", Table("payment_login_novice").Branches().Any(
        gift => Store.GetInt("noobView.state." + gift.Key) != Taken
            && Store.GetInt("noobView.login_days") >= gift.Row.GetInt("condition")));

    public void GetNoobReward(int index, UIEventCallback? cb) =>
        Claim("FeedAction.getNoobReward", JsonTree.Create("index", index), cb, _ => ShowNoobReward(index));

    public void ShowNoobReward(int index) => Store.SetInt($"noobView.state.{index}", Taken);

    /// <summary>Whether there are rewards left for signing in day by day.</summary>
    public bool LoginInsIsOpen() => Stored("login_days_fn").GetKeys().Exists(day => Store.GetInt("login_days_fn." + day) != Taken);

    public bool CheckLoginInsIsOpen() => LoginInsIsOpen() && IsUnlocked("TOTALLOGIN");

    public void CheckLoginInsRedPoint() => RedPoints.SetHandleState(
        "celebration.loginIns", CheckLoginInsIsOpen() && Stored("login_days_fn").GetKeys().Exists(key =>
            Store.GetInt("login_days_fn." + key) is var state
            && (state == 1 || state == 0 && VipLevel >= Table("payment_login", key).GetInt("condition_vip"))));

    public bool GemLotteryIsOpen() => Stored("gemLotteryView") is var view && view.GetInt("is_see") == 1
        && Now >= view.GetInt("start_time") && Now <= view.GetInt("end_time") && view.GetInt("draw_num") < view.GetInt("max_draw_num");

    public void CheckGemLotteryRedPoint() => RedPoints.SetHandleState(
        "celebration.gemLottery",
        GemLotteryIsOpen() && Store.GetInt("gemLotteryView.divine_num") >= Store.GetInt("gemLotteryView.divine_num_add"));

    public void GetGemLotteryView(XUIEventCallback? cb) =>
        Send("FeedAction.gemLotteryView", new JsonTree(), Heard(cb), reply => Store.SetSubJsonTree("gemLotteryView", reply));

    public void GemLotteryDraw(XUIEventCallback? cb) => Fetch("FeedAction.gemLotteryDraw", Heard(cb));

    /// <summary>How far a ranking of the celebration is: 1 running, 2 rewards are given, 3 over.</summary>
    public int CheckCelRankOpenState(int rankId) =>
        Now < Store.GetInt($"celebration.{rankId}.reward_time") ? 1 : Now < Store.GetInt($"celebration.{rankId}.end_time") ? 2 : 3;

    public void CheckCelebrationRankRedPoint()
    {
        foreach (var type in (int[])[1, 2, 3])
        {
            RedPoints.SetHandleState($"celebration.rank.{type}", GetCelCurValue(type) > 0 && IsUnlocked(RankFeature(type))
                && Table("celebration", $"{type}").Keys.Any(goal => GetCelTakeState(type, goal.AsNumber()) == GoalDue));
        }
    }

    public int GetCelCurValue(int type) => type is >= 1 and <= 3 ? Store.GetInt("celebration." + CelebrationValuePath(type)) : 0;

    public bool GetCelRewardHasGet(int type, int i) => Store.GetInt($"celebration.{type}.status.list.{i}") == 1;

    public int GetCelTakeState(int type, int reward_index) => GetCelRewardHasGet(type, reward_index) ? GoalClaimed
        : GetCelCurValue(type) >= Table("celebration", $"{type}").GetInt($"{reward_index}.condition") ? GoalDue : GoalUnreached;

    public void GetCelebrationRankView(int type, int page, int page_num, UIEventCallback? cb) =>
        Fetch("RankingAction.celebrationRankView", cb, "type", type, "page", page, "page_num", page_num);

    public void GetCelebrationReward(int type, int index, UIEventCallback? cb) => Claim(
        "FeedAction.getCelebrationRewrad", JsonTree.Create("type", type, "index", index), cb,
        _ => Store.SetInt($"celebration.{type}.status.list.{index}", 1));

    private static string CelebrationValuePath(int type) => type switch { 1 => "1.sword", 2 => "2.lord_lv", _ => "3.city_lv" };
}
