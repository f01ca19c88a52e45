using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The trading boat: it stays for some hours and comes anew with other offers.</summary>
internal sealed class Boat : Feature
{
    public const int OnSale = 1, Sold = 2, Locked = 3;

    private const string View = "boatView";

    public static JsonObject InPort(Player player) => player.Data.GetOrAdd(View);

    /// <summary>When the last boat has left, another comes with new offers.</summary>
    public override void CatchUp(Player player)
    {
        if (player.IsNpc || InPort(player) is var boat && boat.Long("endTime") > player.Now)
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
        boat["special"] = packs.Family("boat").Where(id => packs.Stock(id) > 0)
            .Select(id => (id, (long)(boat.Int("special." + id) == Locked ? Locked : OnSale))).ToTree();
        boat["endTime"] = player.Now + rules.Long("boat_stay");
        player.PushValue(View);
    }

    /// <summary>Who is away finds the boat of his return.</summary>
    public override IEnumerable<long> EndTimes(Player player) =>
        player.Tx.Services.Sockets.IsConnected(player.Id) ? [InPort(player).Long("endTime")] : [];
}
