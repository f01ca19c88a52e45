using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The trading boat. It stays for some hours; then another one comes with new offers.</summary>
internal sealed class Boat : Feature
{
    public const int OnSale = 1, Sold = 2, Locked = 3;

    private const string BoatPath = "boatView";

    public static JsonObject BoatOf(Player player) => player.Data.GetOrAdd(BoatPath);

    /// <summary>
    /// Replaces the boat when its time is up. Keeps the "normal" offers that the player has locked, and draws the
    /// others at random.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (player.IsNpc || BoatOf(player) is var boat && boat.Long("endTime") > player.Now)
            return;
        var rules = player.Tables["kelda_rule"];
        var kept = boat.GetOrAdd("normal").Amounts().Where(offer => offer.Amount == Locked)
            .Select(offer => offer.Id).ToList();
        var fresh = player.Tables["kelda_boat2"].Select(row => row.Key).Except(kept).ToArray();
        player.Tx.Random.Shuffle(fresh);
        boat["normal"] = new JsonObject(kept.Select(id => KeyValuePair.Create(id, (JsonNode?)Locked))
            .Concat(fresh.Take(Math.Max(0, rules.Int("boat_offers") - kept.Count))
                .Select(id => KeyValuePair.Create(id, (JsonNode?)OnSale))));
        var packs = new Offers(player);
        // The first boat of a day may come before the player's daily limits are reset.
        var isNewDay = player.ServerData.Long("shop_day") < player.Now / Calendar.SecondsPerDay;
        boat["special"] = packs.PacksOf("boat").Where(id => isNewDay || packs.GetPurchasesLeft(id) > 0)
            .Select(id => (id, (long)(boat.Int("special." + id) == Locked ? Locked : OnSale))).ToTree();
        boat["endTime"] = player.Now + rules.Long("boat_stay");
        player.PushValue(BoatPath);
    }

    /// <summary>
    /// Returns when the boat leaves, but only for connected players. Others get a new boat when they return.
    /// </summary>
    public override IEnumerable<long> EndTimes(Player player) =>
        player.Tx.Services.Sockets.IsConnected(player.Id) ? [BoatOf(player).Long("endTime")] : [];
}
