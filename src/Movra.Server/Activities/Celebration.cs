using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A player's first days: a gift for each, and the races. The gem lottery comes again and again.</summary>
internal sealed class Celebration : Feature
{
    public const int Purchases = 4;

    private const string Races = "CELEBRATION", Lottery = "GEM_LOTTERY", Patrons = "patrons";
    private const long Claiming = 2 * Calendar.Day;

    private static readonly (string Column, string Key)[] s_races = [("power", "sword"), ("level", "lord_lv"),
        ("castle", "city_lv")];

    private static readonly string[] s_names =
        ["word_STRENGTH_RANK", "word_LORD_RANK", "word_CITY_RANK", "word_payment_rank"];

    public static Ranking RankingOf(Player player, int type) => type == Purchases
        ? Rankings.Board(player.Turn, Patrons, "", 20_000)
        : Ranking.OfLords(s_races[type - 1].Column, player.Home.Kingdom);

    public static void ClaimGift(Player player, string day)
    {
        var gift = player.Tables["payment_login_novice"][day] ?? throw Refusal.Impossible();
        player.Own.TakeOnce("novice." + day, player.Data.Int("login_days") >= gift.Int("condition"), mark: 2);
        foreach (var (_, group) in gift["reward"].Members())
            player.Gain(group);
    }

    /// <summary>Goals are reached while the race runs, and may be claimed later.</summary>
    public static void ClaimGoal(Player player, int type, string index)
    {
        var goal = player.Tables["celebration"].At($"{type}.{index}") ?? throw Refusal.Impossible();
        player.Own.TakeOnce($"races.{type}.{index}", ValueOf(player, type) >= goal.Number("condition"));
        player.Gain(goal["reward"]);
    }

    public static JsonObject LotteryView(Player player)
    {
        if (player.Turn.Calendar.Running(Lottery) is not { } run)
            return new JsonObject { ["is_see"] = 0 };
        var table = player.Tables["gem_lottery"];
        var draws = player.StateIn(run).Int("draws");
        return new JsonObject
        {
            ["is_see"] = 1, ["start_time"] = run.Start, ["end_time"] = run.End, ["draw_num"] = draws,
            ["max_draw_num"] = table["needs"].Members().Count(),
            ["divine_num"] = player.Tally(Deed.Recharge, "", run.Id),
            ["divine_num_add"] = table.Number($"needs.{draws + 1}"),
            ["config_list"] = new JsonArray(
                [.. table["slots"].Members().Select(static slot => slot.Value!.DeepClone())]),
        };
    }

    /// <summary>Gives the slot that was drawn.</summary>
    public static int Draw(Player player)
    {
        var run = player.InEvent(Lottery);
        var view = LotteryView(player);
        var slots = player.Tables["gem_lottery"]["slots"];
        if (view.Int("draw_num") >= view.Int("max_draw_num")
            || view.Number("divine_num") < view.Number("divine_num_add"))
            throw new Refusal("divination_but_failed");
        player.StateIn(run)["draws"] = view.Int("draw_num") + 1;
        var slot = player.Turn.Dice.DrawKey(slots.Members());
        player.Gain(slots.At(slot + ".reward"));
        player.Gain(slots.At("1.extra"));
        return int.Parse(slot);
    }

    public override void CatchUp(Player player)
    {
        if (player.Turn.Calendar.Latest(Lottery) is { } lottery)
            player.SendUnclaimed(lottery, () => DrawRest(player, lottery));
        if (player.IsSeeded || player.Own.ContainsKey("race_results")
            || player.Turn.Calendar.Latest(Races, player) is not { } run
            || player.Now < run.End)
            return;
        player.Own["race_results"] = new JsonObject { ["1"] = ValueOf(player, 1), ["2"] = ValueOf(player, 2),
            ["3"] = ValueOf(player, 3) };
        for (var type = 1; type <= Purchases; type++)
            if (Rankings.StandingOf(player.Turn, RankingOf(player, type), player.Id) is { } place)
                player.AwardPlace(s_names[type - 1], player.Tables["celebration_rank"][$"{type}"], place.Rank);
    }

    public override IEnumerable<long> Ends(Player player) =>
        [player.Turn.Calendar.Run(Races, 1, player)?.End ?? 0, player.Turn.Calendar.Running(Lottery)?.End ?? 0];

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed != Deed.Recharge || player.Turn.Calendar.Running(Races, player) is not { } run)
            return;
        RankingOf(player, Purchases);
        Rankings.Set(player.Turn, Patrons, "", player.Id, player.Tally(deed, "", run.Id));
    }

    public override IEnumerable<(string Path, long Count)> Counts(Player player, Predicate<string> isAsked) =>
        isAsked(Deed.Recharge) && player.Turn.Calendar.Running(Lottery) is { } run
            ? [("gemLotteryView.divine_num", player.Tally(Deed.Recharge, "", run.Id))]
            : [];

    public override void AddLoginData(Player player, JsonObject data)
    {
        data["noobView"] = new JsonObject { ["login_days"] = player.Data.Int("login_days"),
            ["state"] = player.Own.CopyOf("novice") };
        data["gemLotteryView"] = LotteryView(player);
        if (player.Turn.Calendar.Latest(Races, player) is not { } run)
            return;
        for (var type = 1; type <= Purchases; type++)
        {
            var race = data.Need($"celebration.{type}");
            (race["reward_time"], race["end_time"]) = (run.End, run.End + Claiming);
            race.Set("status.list", player.Own.CopyOf($"races.{type}"));
            if (type != Purchases)
                race[s_races[type - 1].Key] = ValueOf(player, type);
        }
    }

    /// <summary>Draws that were earned and not made are made for him.</summary>
    private static List<JsonNode?> DrawRest(Player player, Period run)
    {
        var (slots, bought) = (player.Tables["gem_lottery"]["slots"], player.Tally(Deed.Recharge, "", run.Id));
        var earned = player.Tables["gem_lottery"]["needs"].Amounts().Count(draw => draw.Amount <= bought);
        return [.. Enumerable.Range(0, Math.Max(0, earned - player.StateIn(run).Int("draws"))).SelectMany(_ =>
            (JsonNode?[])[slots.At(player.Turn.Dice.DrawKey(slots.Members()) + ".reward"), slots.At("1.extra")])];
    }

    private static long ValueOf(Player player, int type) => player.Own.Tree("race_results")?.Number($"{type}")
        ?? (type == 3 ? player.FinishedLevel(Player.Castle) : player.Data.Number(type == 1 ? "lord.sword" : "lord.lv"));
}
