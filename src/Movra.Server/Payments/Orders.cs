using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// Packs that are bought for money, which here is play money. A client announces a pack, then pays an order of it.
/// </summary>
internal static class Orders
{
    private const string Refused = "pay_refused", Untold = "untold_packs";

    public static void Announce(Player player, GameTables tables, string packId)
    {
        RefuseBeyondLimit(player, packId, PackOf(tables, packId));
        // What was on sale when it was announced is delivered, however long the payment takes.
        if (!new Offers(player).IsOnSale(packId))
            throw new RefusalException("msg_cantPay");
        Count(player, "announced", packId, 1);
    }

    /// <summary>The player whose order it is: its id begins with theirs.</summary>
    public static long PlayerOf(JsonNode? order) => Player.IdOf(order.Text("c_order_id"));

    /// <summary>Delivers what an order is for, once, however often it is told.</summary>
    /// <param name="isPriceRight">Whether what was paid covers a pack's price.</param>
    public static void Deliver(Player player, JsonNode? order, Func<double, bool> isPriceRight)
    {
        var packId = order.Text("recharge_id");
        var pack = PackOf(player.Tables, packId);
        if (PlayerOf(order) != player.Id || !isPriceRight(pack.Double("price")))
            throw new RefusalException(Refused);
        var id = order.Text("c_order_id");
        if (player.Tx.Sql.Run("INSERT OR IGNORE INTO orders VALUES (@0, @1, @2, @3)", id, player.Id, packId,
            player.Now) == 0)
        {
            // A client whose clock was set back can give another order an id that is known.
            if (player.Tx.Sql.Value<string>("SELECT pack FROM orders WHERE id = @0", id) != packId)
                throw new RefusalException(Refused);
            return;
        }
        RefuseBeyondLimit(player, packId, pack);
        // Every client can sign an order, but only the player's own can announce it.
        if (Count(player, "announced", packId, -1) < 0)
            throw new RefusalException(Refused);
        Count(player, "bought", packId, 1);
        player.Change("D", pack.Long("diamond") + pack.Long("usual_giving_diamond"));
        player.CountDeed(Deed.Recharge, pack.Long("diamond"), packId);
        player.Gain(pack["item"]);
        player.AddVipPoints(pack.Long("score"));
        player.Data["first_pay_gift"] ??= 0;
        player.Data.Set("pay.history.times", player.Data.Long("pay.history.times") + 1);
        if (player.Data.Int("boatView.special." + packId) > 0)
            player.Data.Set("boatView.special." + packId, Boat.Sold);
        foreach (var (item, _) in pack["item"].Amounts())
            player.ServerData.GetOrAdd("delivered")[item] = 1;
        if (player.Tx.Services.Sockets.IsConnected(player.Id))
            Notify(player, packId);
        else
            player.ServerData.GetOrAdd(Untold)[packId] = 1;
    }

    /// <summary>Tells of what was delivered while the player's line was down, so that his offers move on.</summary>
    public static void NotifyLate(Player player)
    {
        foreach (var (packId, _) in player.ServerData[Untold].Members())
        {
            player.MarkChanged("update_buff");
            Notify(player, packId);
        }
        ForgetUntold(player);
    }

    /// <summary>A login brings all that there is to know.</summary>
    public static void ForgetUntold(Player player) => player.ServerData.Remove(Untold);

    /// <summary>The items that were delivered since the last look, as the player has them now.</summary>
    public static JsonArray TakeDelivered(Player player)
    {
        JsonArray items = [.. player.ServerData["delivered"].Members().Select(item =>
            new JsonObject { ["itemId"] = item.Key, ["num"] = player.Owned(item.Key), ["diff"] = 0 })];
        player.ServerData.Remove("delivered");
        return items;
    }

    private static JsonObject PackOf(GameTables tables, string packId) =>
        tables["payment_pc_h5"][packId] as JsonObject ?? throw new RefusalException("msg_impossible_check");

    private static void RefuseBeyondLimit(Player player, string packId, JsonObject pack)
    {
        if (pack.Long("limit") is > 0 and var limit && player.ServerData.Long("bought." + packId) >= limit)
            throw new RefusalException("msg_code_324");
    }

    private static long Count(Player player, string kind, string packId, int change)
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
        player.Report(info, currenciesAsItems: true);
        info["money"] = player.Data.At("user_info.score")!.DeepClone();
        var notice = new JsonObject { ["info"] = info, ["svip_lv"] = player.Data.Long("svip_lv") };
        foreach (var key in (string[])["vip_lv", "vip_time", "vip_score"])
            notice[key] = player.Data.Long("user_info." + key);
        return notice;
    }
}
