using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Fills the kingdoms with NPCs and their alliances, according to the tables "kingdoms" and "population".
/// </summary>
internal sealed class Population : Feature
{
    public override int Order => -40;

    public override void InitializeWorld(Transaction tx)
    {
        var rules = tx.Tables["population"];
        var random = new Random(tx.Seed);
        var id = Lords.FirstNpcId;
        var names = new Queue<string>(CombineNames(rules, "name_starts", "name_ends", "", random));
        var allianceNames = new Queue<string>(
            CombineNames(rules, "alliance_starts", "alliance_ends", " ", random).DistinctBy(TagOf));
        foreach (var (key, row) in tx.Tables["kingdoms"])
        {
            var kingdom = int.Parse(key);
            var lords = new List<LordSummary>();
            var wilds = new Wilds(tx, kingdom);
            var taken = tx.Lords.Where("kingdom = @0", kingdom).Select(lord => lord.Place).ToHashSet();
            var places = tx.Cells.PickRandomMeadows(kingdom, random)
                .Where(place => wilds.At(place.X, place.Y) == null && taken.Add(place));
            foreach (var place in places.Take(row.Int("lords")))
                lords.Add(CreateNpc(tx, id++, names.Dequeue(), place, random));
            for (var i = 0; i < row.Int("alliances"); i++)
                FoundAlliance(tx, lords, allianceNames.Dequeue(),
                    random.Next(rules.Int("least_members"), rules.Int("most_members") + 1));
            lords.ForEach(tx.Lords.Write);
        }
    }

    /// <summary>
    /// Returns an NPC's strength compared with others whose castles have the same level; 1 is average.
    /// </summary>
    public static double StrengthOf(Transaction tx, long id) =>
        1 + tx.Tables["population"].Double("spread") * (RandomExtensions.Hash(tx.Seed, id) % 2001 / 1000.0 - 1);

    private static List<string> CombineNames(JsonObject rules, string startsKey, string endsKey, string separator,
        Random random)
    {
        var names = (from start in rules.Text(startsKey).Split(' ', StringSplitOptions.RemoveEmptyEntries)
                   from end in rules.Text(endsKey).Split(' ')
                   select start + separator + end).Distinct().ToList();
        return random.Draw(names, names.Count);
    }

    private static string TagOf(string name) => (name[..2] + name[name.IndexOf(' ') + 1]).ToUpperInvariant();

    private static LordSummary CreateNpc(Transaction tx, long id, string name, Place place, Random random)
    {
        var rules = tx.Tables["population"];
        // Gives most castles a low level and only a few a high one.
        var castleLevel = 2 + (int)((rules.Int("best_castle") - 1) * Math.Pow(random.NextDouble(), 2.2));
        var power =
            (long)(rules.Double("power") * Math.Pow(castleLevel, rules.Double("power_growth")) * StrengthOf(tx, id));
        var head = random.Pick(rules.Text("heads").Split(' '));
        var looks = new JsonObject
        {
            // Half of the lords don't tell their gender.
            ["head"] = head, ["sex"] = random.Next(2) * tx.Tables["kuv_hero"].Int(head + ".gender"),
            ["vip_lv"] = random.Next(castleLevel / 3 + 1),
        };
        var lastRequest = tx.Now - random.NextInt64(2 * Calendar.SecondsPerDay);
        return new LordSummary(
            id, name, "", place, castleLevel, castleLevel + random.Next(castleLevel), power,
            random.NextInt64(power / 20), 0, lastRequest,
            looks);
    }

    /// <summary>
    /// Founds an alliance of NPCs who have none yet. The most powerful one leads it, and his nearest neighbours join.
    /// </summary>
    private static void FoundAlliance(Transaction tx, List<LordSummary> lords, string name, int size)
    {
        var unallied = lords.Index().Where(lord => lord.Item.AllianceId == 0).ToList();
        var leader = unallied.MaxBy(lord => lord.Item.Power).Item;
        var alliance = Alliance.Create(tx, leader.Place.Kingdom, name, TagOf(name), leader.Id);
        foreach (var (index, lord) in unallied.OrderBy(lord => Distance(lord.Item.Place)).Take(size))
            lords[index] = lord with { AllianceId = alliance.Id };

        int Distance(Place place) => 2 * Math.Abs(place.X - leader.Place.X) + Math.Abs(place.Y - leader.Place.Y);
    }
}
