using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives an NPC lord's castle the soldiers, traps and heroes that a diligent player of the same level would have.
/// </summary>
internal static class NpcGarrison
{
    /// <summary>Returns how many of an NPC lord's soldiers never leave the city.</summary>
    public static long SoldiersKeptHome(Player lord) =>
        (long)(lord.Tables["field_battle"].Double("garrison.stays")
            * lord.Soldiers.Sum(kind => kind.Value.Long("sum")));

    /// <param name="strength">Multiplies the usual number of soldiers for the castle's level.</param>
    public static void Fill(Player lord, double strength)
    {
        var rules = lord.Tables["field_battle"]["garrison"];
        var tierShares = rules.At("tiers")!.AsArray();
        var soldierKindsByBuilding = lord.Buildings.Select(building => building.Value.Text("build_id")).Distinct()
            .Select(type => lord.BuildingRow(type, lord.HighestLevel(type)).At("effect.soldier_id"))
            .OfType<JsonArray>().ToList();
        var usualSoldiers =
            rules.Double("soldiers") * Math.Pow(lord.FinishedLevel(Player.CastleSlot), rules.Double("growth"));
        var soldiersPerBuilding =
            Math.Max(rules.Double("least"), strength * usualSoldiers) / soldierKindsByBuilding.Count;
        foreach (var tiers in soldierKindsByBuilding.Select(kinds => kinds.Reverse().Zip(tierShares).ToList()))
        {
            var total = tiers.Sum(tier => (double)tier.Second!);
            foreach (var (kind, share) in tiers)
                lord.ChangeSoldiers($"{kind}", (long)(soldiersPerBuilding * (double)share! / total));
        }
        var wall = new Wall(lord);
        if (wall.Row["trap_id"] is JsonArray traps)
            foreach (var trap in traps.TakeLast(rules.Int("traps")))
                wall.View.Set($"traps_list.{trap}.sum", wall.Row.Long("trap_num") / rules.Int("traps"));
        wall.View["formation"] = new JsonObject(
            lord.Heroes.OrderByDescending(hero => hero.Power).Take((int)lord.HeroLimit)
                .Select((hero, index) => KeyValuePair.Create($"{index + 1}", (JsonNode?)hero.Id)));
    }
}
