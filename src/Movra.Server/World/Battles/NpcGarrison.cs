using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The garrison of an NPC lord's castle: what its barracks, wall and heroes allow, as much as a diligent player has.
/// </summary>
internal static class NpcGarrison
{
    /// <summary>How many soldiers never leave the city.</summary>
    public static long StaysOf(Player lord) =>
        (long)(lord.Tables["field_battle"].Double("garrison.stays")
            * lord.Soldiers.Sum(kind => kind.Value.Long("sum")));

    /// <param name="strength">1 for what is usual for his castle.</param>
    public static void Raise(Player lord, double strength)
    {
        var rules = lord.Tables["field_battle"]["garrison"];
        var shares = rules.At("tiers")!.AsArray();
        var barracks = lord.Buildings.Select(building => building.Value.Text("build_id")).Distinct()
            .Select(type => lord.BuildingRow(type, lord.BestLevel(type)).At("effect.soldier_id"))
            .OfType<JsonArray>().ToList();
        var usual = rules.Double("soldiers") * Math.Pow(lord.FinishedLevel(Player.CastleSlot), rules.Double("growth"));
        var each = Math.Max(rules.Double("least"), strength * usual) / barracks.Count;
        foreach (var tiers in barracks.Select(kinds => kinds.Reverse().Zip(shares).ToList()))
        {
            var all = tiers.Sum(tier => (double)tier.Second!);
            foreach (var (kind, share) in tiers)
                lord.ChangeSoldiers($"{kind}", (long)(each * (double)share! / all));
        }
        var wall = new Wall(lord);
        if (wall.Row["trap_id"] is JsonArray traps)
            foreach (var trap in traps.TakeLast(rules.Int("traps")))
                wall.View.Set($"traps_list.{trap}.sum", wall.Row.Long("trap_num") / rules.Int("traps"));
        wall.View["formation"] = new JsonObject(
            lord.Heroes.OrderByDescending(hero => hero.Power).Take((int)lord.HeroLimit)
                .Select((hero, place) => KeyValuePair.Create($"{place + 1}", (JsonNode?)hero.Id)));
    }
}
