using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Renews a player's shops and offers every day, and gives him VIP points. At the login, tells the client which offers
/// are open and whether a draw in the tavern is free. Also adds the buffs of the VIP level.
/// </summary>
internal sealed class CommerceFeature : Feature
{
    private const string PaymentCountPath = "pay.history.times";
    private const int KingdomSaleCastleLevel = 3, DaysUntilReturnOffer = 14;

    private static readonly (string KeyPrefix, string Family)[] s_firstOffers =
        [("ice", Offers.FirstHero), ("quick", Offers.Building), ("h7", Offers.Novice)];

    private static readonly (string Key, string Family)[] s_timedOffers =
    [
        ("kingdomSale", Offers.KingdomSale), ("panic_buying", Offers.Flash),
        ("revenge_pay", Offers.Revenge), ("restore_pay", Offers.Recovery),
    ];

    public override void CatchUp(Player player)
    {
        var offers = new Offers(player);
        if (!player.IsNpc && !offers.WasOpened(Offers.KingdomSale)
            && player.FinishedLevel(Player.CastleSlot) >= KingdomSaleCastleLevel)
            offers.Open(Offers.KingdomSale);
    }

    public override void StartDay(Player player)
    {
        var today = player.Now / Calendar.SecondsPerDay;
        var lastDay = player.ServerData.Long("shop_day");
        player.ServerData["shop_day"] = today;
        player.ServerData.Remove("resolve_store");
        player.ServerData.Drop("mystery.refreshes");
        foreach (var (id, _) in player.Tables["payment_pc_h5"].Where(pack => pack.Value.Long("daily") == 1))
            player.ServerData.Drop("bought." + id);

        var offers = new Offers(player);
        foreach (var (_, family) in s_firstOffers.Where(offer => !offers.WasOpened(offer.Family)))
            offers.Open(family);
        if (lastDay > 0)
            offers.Open(Offers.Flash);
        if (lastDay > 0 && today - lastDay >= DaysUntilReturnOffer)
            offers.Open(Offers.ReturningPlayer);

        var consecutiveDays = today - lastDay == 1 ? player.Data.Int("user_info.vip_login") + 1 : 1;
        if (lastDay > 0)
            player.AddVipPoints(LoginPoints(player, consecutiveDays));
        player.Data.Set("user_info.vip_login", consecutiveDays);
        player.Data.Set("user_info.vip_next_score", LoginPoints(player, consecutiveDays + 1));
    }

    /// <summary>
    /// Reports the number of payments, because clients offer some ways to pay only to players who have paid before.
    /// </summary>
    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        isAsked(Deed.Recharge) ? [(PaymentCountPath, player.Data.Long(PaymentCountPath))] : [];

    public override void AddLoginData(Player player, JsonObject data)
    {
        data.GetOrAdd("pay.history");
        var offers = new Offers(player);
        foreach (var (keyPrefix, family) in s_firstOffers)
        {
            var current = offers.CurrentPack(family);
            data.Set($"payment_first.{keyPrefix}_id", current ?? offers.PacksOf(family).LastOrDefault());
            data.Set($"payment_first.{keyPrefix}_fn", current == null ? 1 : 0);
            data.Set($"payment_first.{keyPrefix}_last_time", offers.SecondsLeft(family));
        }
        foreach (var (key, family) in s_timedOffers)
            if (offers.CurrentPack(family) is { } id)
                data[key] = new JsonObject
                {
                    ["pay_id"] = id, ["last_time"] = offers.SecondsLeft(family), ["buy_num"] = offers
                        .GetPurchasesLeft(id),
                };
        if (offers.CurrentPack(Offers.ReturningPlayer) != null)
            data["back_payment_open"] = 1;
        data.Set("maincity.is_lottery_free", new Tavern(player).SecondsUntilFree == 0);
    }

    public override void OnConnected(Player player) => Orders.NotifyMissed(player);

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        from buff in player.Tables["payment_vip_buff"][player.Data.Text("user_info.vip_lv")].Members()
        from effect in buff.Value.At("effect").Members()
        select new JsonObject { [$"{buff.Value.Int("target_f")}_{effect.Key}"] = effect.Value!.DeepClone() };

    private static long LoginPoints(Player player, int days)
    {
        var level = player.Tables["payment_vip_effect"][$"{player.Data.Int("user_info.vip_lv")}"];
        return level.Long("login_score") + (days - 1) * level.Long("continue_score");
    }
}
