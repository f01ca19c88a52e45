using System.Text.Json.Nodes;

namespace Movra.Server;

// Idle rewards, which accumulate in the idle chest for up to 12 hours, until the player collects them.
internal sealed partial record Campaign
{
    private const long Minute = 60, MaxIdleTime = 12 * Calendar.SecondsPerHour;
    private const string LordExp = "lord_exp", SavedRewards = "campaign.aside", SavedMinutes = "campaign.aside_minutes";

    private long IdleMinutes =>
        LastWonLevel is null ? 0 : Math.Clamp(Player.Now - View.Long("gj_start_time"), 0, MaxIdleTime) / Minute;

    /// <summary>The contents of the idle chest, rounded down to whole amounts.</summary>
    public JsonObject IdleRewards => RoundDown(ExactRewards());

    /// <summary>Fills in missing fields, and resets the daily counters when a new day has begun.</summary>
    public void CatchUp()
    {
        View["chapter"] ??= NextLevel.Text("chapter");
        View["dungeon"] ??= "";
        if (View.Long("end_time") > Player.Now)
            return;
        (View["end_time"], View["get_reward_times"]) = (Calendar.DayStart(Player.Now) + Calendar.SecondsPerDay, 0);
        View["dayoff"] = new JsonObject();
    }

    public void CollectIdleRewards()
    {
        if (IdleRewards.Count == 0)
            throw new RefusalException("idle_nothing");
        var rewards = ExactRewards().ToList();
        View["gj_start_time"] = Player.Now;
        Player.ServerData.Drop(SavedRewards);
        Player.ServerData.Drop(SavedMinutes);
        Grant(rewards);
    }

    /// <summary>
    /// Gives the rewards of a fixed idle time at once. The first uses of a day are free. Further ones cost diamonds,
    /// and the player's VIP level limits their number.
    /// </summary>
    public void CollectQuickIdleRewards()
    {
        var rules = Tables["kelda_rule"];
        var usesToday = View.Int("get_reward_times");
        if (LevelsWon < Tables["barrier"][rules.Text("barrier_on")].Int("sort"))
            throw new RefusalException("barrier_unlock_tips2");
        var paidUses = usesToday - rules.Int("time_on_num") + 1;
        if (paidUses > Player.VipEffect("time_on"))
            throw new RefusalException("Hangup_Quick_Tips3");
        if (paidUses > 0)
            Player.ChangeGoods(
                "D", -Tables["lord_power_price"].First(row => row.Value.Int("num") == paidUses).Value.Long("price"));
        View["get_reward_times"] = usesToday + 1;
        Grant(RewardsFor(rules.Long("fast_on")));
    }

    /// <summary>Returns how much of a good the heroes gather in the given number of seconds.</summary>
    public long GetIdleAmount(string id, long seconds) =>
        (long)RewardsFor(seconds / Minute).FirstOrDefault(good => good.Id == id).Amount;

    private static JsonObject RoundDown(IEnumerable<(string Id, double Amount)> amounts) =>
        amounts.Select(good => (good.Id, (long)good.Amount)).Where(good => good.Item2 > 0).ToTree();

    private IEnumerable<(string Id, double Amount)> RewardsFor(long minutes)
    {
        var hourly = Tables["idle"][$"{LevelsWon}"];
        return
        [
            ("M", LastWonLevel.Long("crystal") * minutes), ("HEP", LastWonLevel.Long("hero_exp") * minutes),
            (LordExp, hourly.Double(LordExp) * minutes / 60), ("H_DUST", hourly.Double("H_DUST") * minutes / 60),
            .. hourly.At("item").Members().Select(item => (item.Key, hourly.Double("item." + item.Key) * minutes / 60)),
        ];
    }

    private IEnumerable<(string Id, double Amount)> ExactRewards() =>
        RewardsFor(IdleMinutes - Player.ServerData.Long(SavedMinutes))
        .Select(good => (good.Id, good.Amount + Player.ServerData.Double($"{SavedRewards}.{good.Id}")));

    private void SaveIdleRewards()
    {
        Player.ServerData.Set(
            SavedRewards,
            new JsonObject(ExactRewards().Select(good => KeyValuePair.Create(good.Id, (JsonNode?)good.Amount))));
        Player.ServerData.Set(SavedMinutes, IdleMinutes);
    }

    /// <summary>
    /// Gives the player whole amounts, and leaves the fractions in the idle chest so that frequent collections lose
    /// nothing.
    /// </summary>
    private void Grant(IEnumerable<(string Id, double Amount)> rewards)
    {
        foreach (var (id, amount) in rewards)
            Player.ServerData.Set(
                $"{SavedRewards}.{id}", Player.ServerData.Double($"{SavedRewards}.{id}") + amount % 1);
        var goods = RoundDown(rewards);
        Player.AddLordExp(goods.Long(LordExp));
        goods.Remove(LordExp);
        Player.Gain(goods);
    }
}
