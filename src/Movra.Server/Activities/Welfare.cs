using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Permanent offers: VIP gifts, online rewards, stamina, month cards, surprise boxes, the growth plan and savings.
/// </summary>
internal sealed class Welfare : Feature
{
    private const string GrowthPlan = "2501", GrowthPlanEvent = "GROWTH_FUND", SurpriseBoxEvent = "RANDOM_GIFT";

    /// <summary>The "pop_type" that makes clients show the surprise boxes after the login.</summary>
    private const int SurpriseBoxPopup = 3;
    private const int CardDays = 30, Taken = 2;

    public static JsonObject VipGifts(Player player) => new()
    {
        ["list"] = player.Tables["payment_vip_effect"].ToJsonObject(static row => row.Key, row => new JsonObject
        {
            ["fn"] = player.ServerData.Int("vip_gifts." + row.Key) == 1
                ? Taken
                : int.Parse(row.Key) <= player.Data.Int("user_info.vip_lv") ? 1
                    : 0,
        }),
    };

    public static JsonObject ClaimVipGift(Player player, int level)
    {
        player.ServerData.MarkTaken($"vip_gifts.{level}", level >= 0 && level <= player.Data.Int("user_info.vip_lv"));
        return player.GainSilently(player.Tables["payment_vip_effect"].At($"{level}.item"));
    }

    public static JsonObject OnlineRewardsAndCards(Player player)
    {
        var id = player.ServerData.Int("online.id");
        var secondsLeft = Math.Max(0, player.ServerData.Long("online.due") - player.Now);
        var rewards = player.Tables["d_reward_online"].ToJsonObject(static row => row.Key, row => new JsonObject
        {
            ["get"] = row.Key != $"{id}" ? 0 : secondsLeft > 0 ? 2 : 1, ["reward"] = row.Value.CopyOf("reward"),
        });
        return new JsonObject
        {
            ["online_reward"] = new JsonObject { ["id"] = id, ["last_time"] = secondsLeft, ["list"] = rewards },
            ["month_card_list"] = player.Tables["payment_pc_h5"]
                .Where(static pack => pack.Value.Text("type") == "month")
                .ToJsonObject(static pack => pack.Key, pack => CardState(player, pack.Key)),
        };
    }

    public static void ClaimOnlineReward(Player player, JsonObject reply)
    {
        var id = player.ServerData.Int("online.id");
        if (player.Tables["d_reward_online"][$"{id}"] is not { } row
            || player.ServerData.Long("online.due") > player.Now)
            throw RefusalException.Impossible();
        reply["item_list"] = player.GainSilently(row["reward"]);
        (reply["id"], reply["last_time"]) = (id + 1, StartOnlineReward(player, id + 1));
        player.CountDeed(Deed.OnlineReward);
    }

    public static void ClaimCard(Player player, string id, JsonObject reply)
    {
        if (CardState(player, id) is var card && card.Int("can_buy") + card.Int("is_get") != 0)
            throw RefusalException.Impossible();
        player.ServerData.Set($"cards.{id}.day", player.Today);
        reply["item_list"] = player.GainSilently(player.Tables["payment_pc_h5"].At(id + ".item"));
        reply["next_time"] = CardState(player, id).Long("next_time");
    }

    /// <summary>
    /// Gives the stamina of the current meal. Meals are served twice a day, at the hours in "daily_stamina".
    /// </summary>
    public static void ClaimMeal(Player player, JsonObject reply)
    {
        var times = MealTimes(player);
        var now = player.Now - Calendar.DayStart(player.Now);
        var (id, meal) =
            player.Tables["daily_stamina"]
                .FirstOrDefault(row => times.Long("s" + row.Key) <= now && now <= times.Long("e" + row.Key));
        if (meal is null)
            throw new RefusalException("activity_notStart");
        player.ServerData.MarkTaken("meals." + id, true);
        player.ChangeStamina(meal.Long("stamina"));
        (reply["stamina"], reply["re_st"], reply["daily_stamina_time"]) =
            (player.Data.Long("stamina"), player.Data.Long("re_st"), times);
    }

    public static JsonObject SurpriseBoxes(Player player) => player.Tx.Calendar.Running(SurpriseBoxEvent) is { } period
        ? new JsonObject { ["last_time"] = period.End - player.Now,
            ["box_list"] = player.StateIn(period).CopyOf("bought") }
        : [];

    /// <summary>
    /// Gives the unclaimed rewards of a step: the free one and, if the player has bought the plan, the paid one.
    /// </summary>
    public static void ClaimGrowth(Player player, string index)
    {
        var step = player.Tables["citygrowth_new"][index];
        var plan = player.ServerData.GetOrAdd("growth_plan");
        var rewards = new List<(string List, string Column)> { ("freeStatus", "free_reward") };
        if (plan.Int("payment") == 1)
            rewards.Add(("status", "reward"));
        rewards.RemoveAll(reward => plan.Int($"{reward.List}.list.{index}") == 1);
        if (step is null || rewards.Count == 0 || player.FinishedLevel(Player.CastleSlot) < step.Int("maincity"))
            throw RefusalException.Impossible();
        foreach (var (list, column) in rewards)
        {
            plan.Set($"{list}.list.{index}", 1);
            player.Gain(step[column]);
        }
    }

    public static JsonObject Savings(Player player) =>
        new() { ["unlock"] = player.GetTally(Deed.Recharge) > 0 ? 1 : 0,
            ["fund"] = player.ServerData["fund"]?.DeepClone() };

    public static void Invest(Player player, string id, int principal)
    {
        if (player.Tables["founds"][id] is not { } fundRow || player.ServerData.ContainsKey("fund")
            || principal < fundRow.Int("least")
            || principal > fundRow.Int("limit") || fundRow.Int("payment") > Savings(player).Int("unlock"))
            throw RefusalException.Impossible();
        player.ReserveDiamonds(principal);
        player.ServerData["fund"] =
            new JsonObject { ["id"] = id, ["principal"] = principal,
                ["expire"] = player.Now + fundRow.Long("day") * Calendar.SecondsPerDay };
    }

    /// <summary>Pays out the savings. Players who end them early get no interest.</summary>
    public static void WithdrawSavings(Player player)
    {
        var fund = player.ServerData.Remove("fund", out var running) ? running : throw RefusalException.Impossible();
        // Clients may see the end up to a second earlier. Without this second, the player would lose his interest.
        var rate = fund.Long("expire") <= player.Now + 1
            ? (decimal)player.Tables["founds"].Double(fund.Text("id") + ".rate")
            : 0;
        player.ChangeGoods("D", (long)(fund.Long("principal") * (1 + rate)));
    }

    /// <summary>
    /// Sends unclaimed online rewards. Once the growth plan is no longer on sale, also sends its free rewards to
    /// players who haven't bought it, because they can't open its page any more.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (player.ServerData.Int("growth_plan.payment") == 0
            && player.Tx.Calendar.Latest(GrowthPlanEvent, player) is { } period)
            player.SendUnclaimed(period, () => ClaimFreeGrowth(player));
        SendOnlineReward(player);
    }

    public override IEnumerable<long> EndTimes(Player player) =>
        [player.Tx.Calendar.Running(GrowthPlanEvent, player)?.End ?? 0];

    public override void StartDay(Player player)
    {
        foreach (var (id, _) in player.ServerData["cards"].Members())
            SendMissedDays(player, id);
        player.ServerData.Remove("meals");
        StartOnlineReward(player, 1);
    }

    public override void OnDeed(Player player, string deed, long amount, string target)
    {
        if (deed != Deed.Recharge)
            return;
        var type = player.Tables["payment_pc_h5"].Text(target + ".type");
        player.Data["svip_lv"] = Math.Max(1, player.Data.Int("svip_lv"));
        if (target == GrowthPlan)
        {
            player.ServerData.Set("growth_plan.payment", 1);
        }
        else if (type == "month")
        {
            SendMissedDays(player, target);
            // The purchase includes today's items, so today is the card's first day.
            var from = Math.Max(Calendar.DayStart(player.Now), player.ServerData.Long($"cards.{target}.end"));
            player.ServerData.Set(
                "cards." + target,
                    new JsonObject { ["end"] = from + CardDays * Calendar.SecondsPerDay, ["day"] = player.Today });
        }
        else if (type == "random" && player.Tx.Calendar.Running(SurpriseBoxEvent) is { } period)
        {
            player.StateIn(period).Set("bought." + target, 1);
        }
    }

    public override void AddLoginData(Player player, JsonObject data)
    {
        var plan = player.ServerData.CopyOf("growth_plan");
        (plan["canGetFree"], plan["buy_time"]) =
            (1, (player.Tx.Calendar.Running(GrowthPlanEvent, player)?.End ?? player.Now) - player.Now);
        (data["growthFund"], data["financialFund"], data["vipLevelGift"]) = (plan, Savings(player), VipGifts(player));
        (data["ViewAccumulateReward"], data["rand_gift_data"]) = (OnlineRewardsAndCards(player), SurpriseBoxes(player));
        // Shows the surprise boxes from the second day on, because new players have enough to look at on the first.
        if (player.Data.Int("login_days") > 1 && player.Tx.Calendar.Running(SurpriseBoxEvent) is not null)
            data.Set("payment_first.pop_type", SurpriseBoxPopup);
        (data["daily_stamina_time"], data["daily_stamina"]) =
            (MealTimes(player),
                player.ServerData.At("meals").Amounts().Select(static meal => (meal.Id, (long)Taken)).ToTree());
    }

    /// <summary>
    /// Sends the online reward that was ready when the player was last online, if he hadn't claimed it by the end of
    /// that day.
    /// </summary>
    private static void SendOnlineReward(Player player)
    {
        // A connected player was there until midnight, even if he sent his last request long before.
        var seen = player.Tx.Services.Sockets.IsConnected(player.Id)
            ? Calendar.DayStart(player.Now) - 1
            : player.ServerData.Long("seen");
        if (player.IsNpc || seen >= Calendar.DayStart(player.Now) || player.ServerData.Long("online.due") > seen
            || player.Tables["d_reward_online"][player.ServerData.Text("online.id")] is not { } waiting)
            return;
        player.ServerData.Remove("online");
        player.Award("letter_online_missed", waiting["reward"]);
    }

    private static List<JsonNode?> ClaimFreeGrowth(Player player)
    {
        var taken = player.ServerData.GetOrAdd("growth_plan.freeStatus.list");
        var steps = player.Tables["citygrowth_new"].Where(step => taken.Int(step.Key) == 0
            && player.FinishedLevel(Player.CastleSlot) >= step.Value.Int("maincity")).ToList();
        foreach (var (index, _) in steps)
            taken[index] = 1;
        return steps.ConvertAll(static step => step.Value!["free_reward"]);
    }

    /// <summary>
    /// Sends the items of a month card for the days on which the player didn't claim them, because he has paid for
    /// them.
    /// </summary>
    private static void SendMissedDays(Player player, string id)
    {
        if (player.ServerData.Tree("cards." + id) is not { } card)
            return;
        var until = Math.Min(DayOf(player.Today), card.Long("end") / Calendar.SecondsPerDay);
        if (until - DayOf(card.Text("day")) - 1 is > 0 and var missed)
        {
            card["day"] = $"day#{until - 1}";
            var packs = player.Tables["payment_pc_h5"];
            player.Award(
                "letter_card_missed", packs.At(id + ".item").MultiplyBy(missed), "@" + packs.Text(id + ".name"),
                missed);
        }

        static long DayOf(string day) => Period.Parse(day).Number;
    }

    /// <summary>
    /// Returns the start and end of each meal, and the current time, in seconds since the beginning of the server's
    /// day.
    /// </summary>
    private static JsonObject MealTimes(Player player)
    {
        var times = new JsonObject { ["now_local_time"] = player.Now - Calendar.DayStart(player.Now) };
        foreach (var (id, meal) in player.Tables["daily_stamina"])
            (times["s" + id], times["e" + id]) =
                (meal.Long("from") * Calendar.SecondsPerHour, meal.Long("to") * Calendar.SecondsPerHour);
        return times;
    }

    private static long StartOnlineReward(Player player, int id)
    {
        var seconds = player.Tables["d_reward_online"].Long($"{id}.time");
        player.ServerData["online"] = new JsonObject { ["id"] = id, ["due"] = player.Now + seconds };
        return seconds;
    }

    private static JsonObject CardState(Player player, string id)
    {
        var end = player.ServerData.Long($"cards.{id}.end");
        var isTaken = end > player.Now && player.ServerData.Text($"cards.{id}.day") == player.Today;
        return new JsonObject
        {
            ["end_time"] = end, ["can_buy"] = end > player.Now ? 0 : 1, ["is_get"] = isTaken ? 1 : 0,
            ["next_time"] = isTaken ? Calendar.DayStart(player.Now) + Calendar.SecondsPerDay - player.Now : 0,
        };
    }
}
