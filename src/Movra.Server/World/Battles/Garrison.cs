using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// What a seeded lord holds his castle with: what its barracks, wall and heroes allow, as much as a diligent player
/// has.
/// </summary>
internal static class Garrison
{
    /// <summary>How many soldiers never leave the city.</summary>
    public static long StaysOf(Player lord) =>
        (long)(lord.Tables["field_battle"].Real("garrison.stays")
            * lord.Soldiers.Sum(kind => kind.Value.Number("sum")));

    /// <param name="strength">1 for what is usual for his castle.</param>
    public static void Raise(Player lord, double strength)
    {
        var rules = lord.Tables["field_battle"]["garrison"];
        var shares = rules.At("tiers")!.AsArray();
        var barracks = lord.Buildings.Select(building => building.Value.Text("build_id")).Distinct()
            .Select(type => lord.Level(type, lord.BestLevel(type)).At("effect.soldier_id"))
            .OfType<JsonArray>().ToList();
        var usual = rules.Real("soldiers") * Math.Pow(lord.FinishedLevel(Player.Castle), rules.Real("growth"));
        var each = Math.Max(rules.Real("least"), strength * usual) / barracks.Count;
        foreach (var tiers in barracks.Select(kinds => kinds.Reverse().Zip(shares).ToList()))
        {
            var all = tiers.Sum(tier => (double)tier.Second!);
            foreach (var (kind, share) in tiers)
                lord.ChangeSoldiers($"{kind}", (long)(each * (double)share! / all));
        }
        var wall = new Wall(lord);
        if (wall.Row["trap_id"] is JsonArray traps)
            foreach (var trap in traps.TakeLast(rules.Int("traps")))
                wall.View.Set($"traps_list.{trap}.sum", wall.Row.Number("trap_num") / rules.Int("traps"));
        wall.View["formation"] = new JsonObject(
            lord.Heroes.OrderByDescending(hero => hero.Power).Take((int)lord.HeroLimit)
                .Select((hero, place) => KeyValuePair.Create($"{place + 1}", (JsonNode?)hero.Id)));
    }
}
