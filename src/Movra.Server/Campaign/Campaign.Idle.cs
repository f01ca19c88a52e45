using System.Text.Json.Nodes;

namespace Movra.Server;

// What gathers while the player is away.
internal sealed partial record Campaign
{
    private const long Minute = 60, MaxIdleTime = 12 * Calendar.Hour;
    private const string LordExp = "lord_exp", Aside = "campaign.aside", AsideMinutes = "campaign.aside_minutes";

    private long IdleMinutes =>
        Furthest is null ? 0 : Math.Clamp(Player.Now - View.Long("gj_start_time"), 0, MaxIdleTime) / Minute;

    /// <summary>What lies in the chest, in whole things.</summary>
    public JsonObject Gathered => Whole(Exact());

    /// <summary>Counters of the day begin anew.</summary>
    public void CatchUp()
    {
        View["chapter"] ??= Next.Text("chapter");
        View["dungeon"] ??= "";
        if (View.Long("end_time") > Player.Now)
            return;
        (View["end_time"], View["get_reward_times"]) = (Calendar.DayStart(Player.Now) + Calendar.Day, 0);
        View["dayoff"] = new JsonObject();
    }

    public void Collect()
    {
        if (IdleMinutes == 0)
            throw new RefusalException("idle_nothing");
        Pay(Gathered);
        View["gj_start_time"] = Player.Now;
        Player.ServerData.Drop(Aside);
        Player.ServerData.Drop(AsideMinutes);
    }

    /// <summary>
    /// Some idle time's worth at once: free at first, then for diamonds as often as his VIP level allows.
    /// </summary>
    public void CollectQuickly()
    {
        var rules = Tables["kelda_rule"];
        var taken = View.Int("get_reward_times");
        if (Progress < Tables["barrier"][rules.Text("barrier_on")].Int("sort"))
            throw new RefusalException("barrier_unlock_tips2");
        var paid = taken - rules.Int("time_on_num") + 1;
        if (paid > Player.VipEffect("time_on"))
            throw new RefusalException("Hangup_Quick_Tips3");
        if (paid > 0)
            Player.Change(
                "D", -Tables["lord_power_price"].First(row => row.Value.Int("num") == paid).Value.Long("price"));
        View["get_reward_times"] = taken + 1;
        Pay(Whole(Yield(rules.Long("fast_on"))));
    }

    private static JsonObject Whole(IEnumerable<(string Id, double Amount)> amounts) =>
        amounts.Select(good => (good.Id, (long)good.Amount)).Where(good => good.Item2 > 0).ToTree();

    private IEnumerable<(string Id, double Amount)> Yield(long minutes)
    {
        var hourly = Tables["idle"][$"{Progress}"];
        return
        [
            ("M", Furthest.Long("crystal") * minutes), ("HEP", Furthest.Long("hero_exp") * minutes),
            (LordExp, hourly.Double(LordExp) * minutes / 60), ("H_DUST", hourly.Double("H_DUST") * minutes / 60),
            .. hourly.At("item").Members().Select(item => (item.Key, hourly.Double("item." + item.Key) * minutes / 60)),
        ];
    }

    private IEnumerable<(string Id, double Amount)> Exact() => Yield(IdleMinutes - Player.ServerData.Long(AsideMinutes))
        .Select(good => (good.Id, good.Amount + Player.ServerData.Double($"{Aside}.{good.Id}")));

    private void SetAside()
    {
        Player.ServerData.Set(
            Aside, new JsonObject(Exact().Select(good => KeyValuePair.Create(good.Id, (JsonNode?)good.Amount))));
        Player.ServerData.Set(AsideMinutes, IdleMinutes);
    }

    private void Pay(JsonObject goods)
    {
        Player.AddLordExp(goods.Long(LordExp));
        goods.Remove(LordExp);
        Player.Gain(goods);
    }
}
