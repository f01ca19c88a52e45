using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Soldiers and heroes who march together, possibly with their lord.</summary>
internal sealed record Army(List<(string Id, long Amount)> Soldiers, List<string> Heroes, bool HasLord = false)
{
    private const int Marching = 2;

    public static Army None => new([], []);

    public long Size => Soldiers.Sum(kind => kind.Amount);

    /// <summary>Reads an army from the JSON that clients send.</summary>
    public static Army Read(JsonNode? formation) =>
        new(ReadAmounts(formation.At("soldier")), [.. GetIds(formation.At("hero")).Distinct()],
            formation.Int("lord") > 0);

    /// <summary>
    /// Reads a list of ids ("k") and amounts ("v"), and leaves out amounts of 0. Refuses an id that occurs twice.
    /// </summary>
    public static List<(string Id, long Amount)> ReadAmounts(JsonNode? pairs) =>
        GetIds(pairs).Distinct().Count() == GetIds(pairs).Count()
            ? ActionForm.ParseCounts((pairs as JsonArray ?? []).Select(pair => (pair.Text("k"), pair.Long("v")))
                .ToTree())
            : throw RefusalException.Impossible();

    /// <summary>
    /// Returns an army of up to <paramref name="max"/> of the soldiers who are at home. It takes the same percentage of
    /// each kind. NPC lords always keep some soldiers at home.
    /// </summary>
    public static Army FromSpareSoldiers(Player lord, long max)
    {
        var total = lord.SoldiersAtHome.Sum(kind => kind.Amount);
        var available = lord.IsNpc ? total - NpcGarrison.SoldiersKeptHome(lord) : total;
        return new(
            [.. lord.SoldiersAtHome.Select(kind => (kind.Id, Amount: kind.Amount * Math.Min(max, available) / total))
                .Where(kind => kind.Amount > 0)],
            []);
    }

    public Army CombineWith(Army other) => new(
        [.. Soldiers.Concat(other.Soldiers).GroupBy(kind => kind.Id)
            .Select(kind => (kind.Key, kind.Sum(entry => entry.Amount)))],
        [.. Heroes, .. other.Heroes], HasLord || other.HasLord);

    /// <summary>Returns the army as JSON for clients.</summary>
    public JsonObject ToFormation() => new()
    {
        ["lord"] = HasLord ? Marching : 0,
        ["hero"] = ToPairs(Heroes.Select((hero, index) => (hero, (long)index))),
        ["soldier"] = ToPairs(Soldiers),
    };

    public static JsonArray ToPairs(IEnumerable<(string Id, long Amount)> amounts) =>
        [.. amounts.Select(entry => new JsonObject { ["k"] = entry.Id, ["v"] = $"{entry.Amount}" })];

    /// <summary>Returns a buff of the army's lord, plus what the legion skills of its heroes add to it.</summary>
    public double Buff(Player lord, string key) =>
        lord.Buff(key) + Heroes.Sum(hero => lord.GetHero(hero).LegionBonus(key));

    /// <summary>Returns how much the army can carry, in units of weight.</summary>
    public long Capacity(Player lord) =>
        (long)(Soldiers.Sum(kind => kind.Amount * lord.SoldierRow(kind.Id).Long("weight"))
            * (1 + Buff(lord, "10_wt")));

    private static IEnumerable<string> GetIds(JsonNode? pairs) =>
        (pairs as JsonArray ?? []).Select(pair => ActionForm.CheckId(pair.Text("k")));
}
