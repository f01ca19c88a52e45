using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Sells packs for money. On this server, players pay with play money. A client first announces the pack that its
/// player wants to buy, and then pays for an order of this pack.
/// </summary>
internal static class Orders
{
    private const string Refused = "pay_refused", MissedPacks = "untold_packs";

    public static void Announce(Player player, GameTables tables, string packId)
    {
        CheckLimit(player, packId, PackOf(tables, packId));
        // Checks here, and not at the delivery, whether the pack is on sale, because the sale may end before the
        // payment arrives.
        if (!new Offers(player).IsOnSale(packId))
            throw new RefusalException("msg_cantPay");
        ChangeCount(player, "announced", packId, 1);
    }

    /// <summary>Returns the id of the player who placed an order. The order's own id begins with it.</summary>
    public static long PlayerIdOf(JsonNode? order) => Player.IdOf(order.Text("c_order_id"));

    /// <summary>Delivers the pack of an order once, however often its payment is reported.</summary>
    /// <param name="isPriceRight">Returns whether the amount paid matches the given price.</param>
    public static void Deliver(Player player, JsonNode? order, Func<double, bool> isPriceRight)
    {
        var packId = order.Text("recharge_id");
        var pack = PackOf(player.Tables, packId);
        if (PlayerIdOf(order) != player.Id || !isPriceRight(pack.Double("price")))
            throw new RefusalException(Refused);
        var id = order.Text("c_order_id");
        if (player.Tx.Sql.Run("INSERT OR IGNORE INTO orders VALUES (@0, @1, @2, @3)", id, player.Id, packId,
            player.Now) == 0)
        {
            // Refuses an order with the id of an earlier order for another pack. A client whose clock was set back can
            // use an id again.
            if (player.Tx.Sql.Value<string>("SELECT pack FROM orders WHERE id = @0", id) != packId)
                throw new RefusalException(Refused);
            return;
        }
        CheckLimit(player, packId, pack);
        // Refuses a pack that the player hasn't announced. Every client can sign an order for any player, but only his
        // own client can announce a pack.
        if (ChangeCount(player, "announced", packId, -1) < 0)
            throw new RefusalException(Refused);
        ChangeCount(player, "bought", packId, 1);
        player.ChangeGoods("D", pack.Long("diamond") + pack.Long("usual_giving_diamond"));
        player.CountDeed(Deed.Recharge, pack.Long("diamond"), packId);
        player.Gain(pack["item"]);
        player.AddVipPoints(pack.Long("score"));
        player.Data["first_pay_gift"] ??= 0;
        player.Data.Set("pay.history.times", player.Data.Long("pay.history.times") + 1);
        if (player.Data.Int("boatView.special." + packId) > 0)
        {
            player.Data.Set("boatView.special." + packId, Boat.Sold);
            player.CountDeed(Deed.BoatPurchase);
        }
        foreach (var (item, _) in pack["item"].Amounts())
            player.ServerData.GetOrAdd("delivered")[item] = 1;
        if (player.Tx.Services.Sockets.IsConnected(player.Id))
            Notify(player, packId);
        else
            player.ServerData.GetOrAdd(MissedPacks)[packId] = 1;
    }

    /// <summary>
    /// Notifies the player of packs that were delivered while he was disconnected, so that his client updates its
    /// offers.
    /// </summary>
    public static void NotifyMissed(Player player)
    {
        foreach (var (packId, _) in player.ServerData[MissedPacks].Members())
        {
            player.MarkChanged("update_buff");
            Notify(player, packId);
        }
        ForgetMissed(player);
    }

    /// <summary>
    /// Forgets the packs of which the player hasn't been notified. Also called at the login, which sends all data
    /// anyway.
    /// </summary>
    public static void ForgetMissed(Player player) => player.ServerData.Remove(MissedPacks);

    /// <summary>Returns the items delivered since the last call, with the amounts that the player has now.</summary>
    public static JsonArray TakeDelivered(Player player)
    {
        JsonArray items = [.. player.ServerData["delivered"].Members().Select(item =>
            new JsonObject { ["itemId"] = item.Key, ["num"] = player.GetOwnedAmount(item.Key), ["diff"] = 0 })];
        player.ServerData.Remove("delivered");
        return items;
    }

    private static JsonObject PackOf(GameTables tables, string packId) =>
        tables["payment_pc_h5"][packId] as JsonObject ?? throw new RefusalException("msg_impossible_check");

    private static void CheckLimit(Player player, string packId, JsonObject pack)
    {
        if (pack.Long("limit") is > 0 and var limit && player.ServerData.Long("bought." + packId) >= limit)
            throw new RefusalException("msg_code_324");
    }

    private static long ChangeCount(Player player, string kind, string packId, int change)
    {
        var count = player.ServerData.Long($"{kind}.{packId}") + change;
        player.ServerData.Set($"{kind}.{packId}", count);
        return count;
    }

    private static void Notify(Player player, string packId) =>
        player.Tx.Pushes.ToPlayer(
            player.Id, AckSysNoticePay, new JsonObject { ["msg"] = Notice(player, packId).ToJsonString() });

    private static JsonObject Notice(Player player, string packId)
    {
        var info = new JsonObject { ["id"] = packId };
        player.ReportChanges(info, currenciesAsItems: true);
        info["money"] = player.Data.At("user_info.score")!.DeepClone();
        var notice = new JsonObject { ["info"] = info, ["svip_lv"] = player.Data.Long("svip_lv") };
        foreach (var key in (string[])["vip_lv", "vip_time", "vip_score"])
            notice[key] = player.Data.Long("user_info." + key);
        return notice;
    }
}
