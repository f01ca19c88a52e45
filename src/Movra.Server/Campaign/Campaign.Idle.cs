using System.Text.Json.Nodes;

namespace Movra.Server;

// What gathers while the player is away.
internal sealed partial record Campaign
{
    private const long Minute = 60, LongestIdle = 12 * Calendar.Hour;
    private const string LordExp = "lord_exp", Aside = "campaign.aside", AsideMinutes = "campaign.aside_minutes";

    private long IdleMinutes =>
        Furthest is null ? 0 : Math.Clamp(Player.Now - View.Number("gj_start_time"), 0, LongestIdle) / Minute;

    /// <summary>What lies in the chest, in whole things.</summary>
    public JsonObject Gathered => Whole(Exact());

    /// <summary>Counters of the day begin anew.</summary>
    public void CatchUp()
    {
        View["chapter"] ??= Next.Text("chapter");
        View["dungeon"] ??= "";
        if (View.Number("end_time") > Player.Now)
            return;
        (View["end_time"], View["get_reward_times"]) = (Calendar.DayStart(Player.Now) + Calendar.Day, 0);
        View["dayoff"] = new JsonObject();
    }

    public void Collect()
    {
        if (IdleMinutes == 0)
            throw new Refusal("idle_nothing");
        Pay(Gathered);
        View["gj_start_time"] = Player.Now;
        Player.Own.Drop(Aside);
        Player.Own.Drop(AsideMinutes);
    }

    /// <summary>
    /// Some idle time's worth at once: free at first, then for diamonds as often as his VIP level allows.
    /// </summary>
    public void CollectQuickly()
    {
        var rules = Tables["kelda_rule"];
        var taken = View.Int("get_reward_times");
        if (Progress < Tables["barrier"][rules.Text("barrier_on")].Int("sort"))
            throw new Refusal("barrier_unlock_tips2");
        var paid = taken - rules.Int("time_on_num") + 1;
        if (paid > Player.VipEffect("time_on"))
            throw new Refusal("Hangup_Quick_Tips3");
        if (paid > 0)
            Player.Change(
                "D", -Tables["lord_power_price"].First(row => row.Value.Int("num") == paid).Value.Number("price"));
        View["get_reward_times"] = taken + 1;
        Pay(Whole(Yield(rules.Number("fast_on"))));
    }

    private static JsonObject Whole(IEnumerable<(string Id, double Amount)> amounts) =>
        amounts.Select(good => (good.Id, (long)good.Amount)).Where(good => good.Item2 > 0).ToTree();

    private IEnumerable<(string Id, double Amount)> Yield(long minutes)
    {
        var hourly = Tables["idle"][$"{Progress}"];
        return
        [
            ("M", Furthest.Number("crystal") * minutes), ("HEP", Furthest.Number("hero_exp") * minutes),
            (LordExp, hourly.Real(LordExp) * minutes / 60), ("H_DUST", hourly.Real("H_DUST") * minutes / 60),
            .. hourly.At("item").Members().Select(item => (item.Key, hourly.Real("item." + item.Key) * minutes / 60)),
        ];
    }

    private IEnumerable<(string Id, double Amount)> Exact() => Yield(IdleMinutes - Player.Own.Number(AsideMinutes))
        .Select(good => (good.Id, good.Amount + Player.Own.Real($"{Aside}.{good.Id}")));

    private void SetAside()
    {
        Player.Own.Set(
            Aside, new JsonObject(Exact().Select(good => KeyValuePair.Create(good.Id, (JsonNode?)good.Amount))));
        Player.Own.Set(AsideMinutes, IdleMinutes);
    }

    private void Pay(JsonObject goods)
    {
        Player.AddLordExp(goods.Number(LordExp));
        goods.Remove(LordExp);
        Player.Gain(goods);
    }
}
