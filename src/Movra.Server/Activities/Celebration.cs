using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Login gifts and contests for a player's first days, and the recurring gem lottery.</summary>
internal sealed class Celebration : Feature
{
    public const int PurchaseContest = 4;

    private const string ContestEvent = "CELEBRATION", LotteryEvent = "GEM_LOTTERY", PurchaseBoard = "patrons";
    private const long ClaimTime = 2 * Calendar.SecondsPerDay;

    private static readonly (string Column, string Key)[] s_contests = [("power", "sword"), ("level", "lord_lv"),
        ("castle", "city_lv")];

    private static readonly string[] s_contestNames =
        ["word_STRENGTH_RANK", "word_LORD_RANK", "word_CITY_RANK", "word_payment_rank"];

    public static RankingQuery RankingOf(Player player, int type) => type == PurchaseContest
        ? Rankings.GetBoard(player.Tx, PurchaseBoard, "", 20_000)
        : RankingQuery.OfLords(s_contests[type - 1].Column, player.Home.Kingdom);

    public static void ClaimGift(Player player, string day)
    {
        var gift = player.Tables["payment_login_novice"][day] ?? throw RefusalException.Impossible();
        player.ServerData.MarkTaken("novice." + day, player.Data.Int("login_days") >= gift.Int("condition"), mark: 2);
        foreach (var (_, group) in gift["reward"].Members())
            player.Gain(group);
    }

    /// <summary>
    /// Claims the reward of a contest's goal. The goal has to be reached during the contest, but can be claimed later.
    /// </summary>
    public static void ClaimGoal(Player player, int type, string index)
    {
        var goal = player.Tables["celebration"].At($"{type}.{index}") ?? throw RefusalException.Impossible();
        player.ServerData.MarkTaken($"races.{type}.{index}", ContestValue(player, type) >= goal.Long("condition"));
        player.Gain(goal["reward"]);
    }

    public static JsonObject LotteryView(Player player)
    {
        if (player.Tx.Calendar.Running(LotteryEvent) is not { } period)
            return new JsonObject { ["is_see"] = 0 };
        var table = player.Tables["gem_lottery"];
        var draws = player.StateIn(period).Int("draws");
        return new JsonObject
        {
            ["is_see"] = 1, ["start_time"] = period.Start, ["end_time"] = period.End, ["draw_num"] = draws,
            ["max_draw_num"] = table["needs"].Members().Count(),
            ["divine_num"] = player.GetTally(Deed.Recharge, "", period.Id),
            ["divine_num_add"] = table.Long($"needs.{draws + 1}"),
            ["config_list"] = new JsonArray(
                [.. table["slots"].Members().Select(static slot => slot.Value!.DeepClone())]),
        };
    }

    /// <summary>Draws a slot of the lottery, gives its reward and returns the slot's number.</summary>
    public static int Draw(Player player)
    {
        var period = player.RequirePeriod(LotteryEvent);
        var view = LotteryView(player);
        var slots = player.Tables["gem_lottery"]["slots"];
        if (view.Int("draw_num") >= view.Int("max_draw_num")
            || view.Long("divine_num") < view.Long("divine_num_add"))
            throw new RefusalException("divination_but_failed");
        player.StateIn(period)["draws"] = view.Int("draw_num") + 1;
        var slot = player.Tx.Random.DrawKey(slots.Members());
        player.Gain(slots.At(slot + ".reward"));
        player.Gain(slots.At("1.extra"));
        return int.Parse(slot);
    }

    public override void CatchUp(Player player)
    {
        if (player.Tx.Calendar.Latest(LotteryEvent) is { } lottery)
            player.SendUnclaimed(lottery, () => MakeUnusedDraws(player, lottery));
        if (player.IsNpc || player.ServerData.ContainsKey("race_results")
            || player.Tx.Calendar.Latest(ContestEvent, player) is not { } period
            || player.Now < period.End)
            return;
        player.ServerData["race_results"] =
            new JsonObject { ["1"] = ContestValue(player, 1), ["2"] = ContestValue(player, 2),
            ["3"] = ContestValue(player, 3) };
        for (var type = 1; type <= PurchaseContest; type++)
            if (Rankings.StandingOf(player.Tx, RankingOf(player, type), player.Id) is { } standing)
                player.AwardRank(s_contestNames[type - 1], player.Tables["celebration_rank"][$"{type}"], standing.Rank);
    }

    public override IEnumerable<long> EndTimes(Player player) =>
        [player.Tx.Calendar.Find(ContestEvent, 1, player)?.End ?? 0, player.Tx.Calendar.Running(LotteryEvent)?.End
            ?? 0];

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed != Deed.Recharge || player.Tx.Calendar.Running(ContestEvent, player) is not { } period)
            return;
        RankingOf(player, PurchaseContest);
        Rankings.SetScore(player.Tx, PurchaseBoard, "", player.Id, player.GetTally(deed, "", period.Id));
    }

    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        isAsked(Deed.Recharge) && player.Tx.Calendar.Running(LotteryEvent) is { } period
            ? [("gemLotteryView.divine_num", player.GetTally(Deed.Recharge, "", period.Id))]
            : [];

    public override void AddLoginData(Player player, JsonObject data)
    {
        data["noobView"] = new JsonObject { ["login_days"] = player.Data.Int("login_days"),
            ["state"] = player.ServerData.CopyOf("novice") };
        data["gemLotteryView"] = LotteryView(player);
        if (player.Tx.Calendar.Latest(ContestEvent, player) is not { } period)
            return;
        for (var type = 1; type <= PurchaseContest; type++)
        {
            var contest = data.GetOrAdd($"celebration.{type}");
            (contest["reward_time"], contest["end_time"]) = (period.End, period.End + ClaimTime);
            contest.Set("status.list", player.ServerData.CopyOf($"races.{type}"));
            if (type != PurchaseContest)
                contest[s_contests[type - 1].Key] = ContestValue(player, type);
        }
    }

    /// <summary>Makes the draws that the player has earned but not used, and returns their rewards.</summary>
    private static List<JsonNode?> MakeUnusedDraws(Player player, Period period)
    {
        var (slots, rechargedDiamonds) =
            (player.Tables["gem_lottery"]["slots"], player.GetTally(Deed.Recharge, "", period.Id));
        var earned = player.Tables["gem_lottery"]["needs"].Amounts().Count(draw => draw.Amount <= rechargedDiamonds);
        return [.. Enumerable.Range(0, Math.Max(0, earned - player.StateIn(period).Int("draws"))).SelectMany(_ =>
            (JsonNode?[])[slots.At(player.Tx.Random.DrawKey(slots.Members()) + ".reward"), slots.At("1.extra")])];
    }

    private static long ContestValue(Player player, int type) => player.ServerData.Tree("race_results")?.Long($"{type}")
        ?? (type == 3
            ? player.FinishedLevel(Player.CastleSlot) : player.Data.Long(type == 1 ? "lord.sword" : "lord.lv"));
}
