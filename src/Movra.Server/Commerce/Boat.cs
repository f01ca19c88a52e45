using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The trading boat: it stays for some hours and comes anew with other offers.</summary>
internal static class Boat
{
    public const int OnSale = 1, Sold = 2, Locked = 3;

    /// <summary>The boat in port, with new offers when the last one has left.</summary>
    public static JsonObject InPort(Player player)
    {
        var boat = player.Data.Need("boatView");
        if (boat.Number("endTime") > player.Now)
            return boat;
        var rules = player.Tables["kelda_rule"];
        var kept = boat.Need("normal").Amounts().Where(offer => offer.Amount == Locked)
            .Select(offer => offer.Id).ToList();
        var fresh = player.Tables["kelda_boat2"].Select(row => row.Key).Except(kept).ToArray();
        player.Turn.Dice.Shuffle(fresh);
        boat["normal"] = new JsonObject(kept.Select(id => KeyValuePair.Create(id, (JsonNode?)Locked))
            .Concat(fresh.Take(Math.Max(0, rules.Int("boat_offers") - kept.Count))
                .Select(id => KeyValuePair.Create(id, (JsonNode?)OnSale))));
        var packs = new Offers(player);
        boat["special"] = packs.Family("boat").Where(id => packs.Stock(id) > 0)
            .Select(id => (id, (long)(boat.Int("special." + id) == Locked ? Locked : OnSale))).ToTree();
        boat["endTime"] = player.Now + rules.Number("boat_stay");
        return boat;
    }
}
