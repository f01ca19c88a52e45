using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Settles the kingdoms with lords whom nobody plays, by the tables "kingdoms" and "population".</summary>
internal sealed class Population : Feature
{
    public override int Order => -40;

    public override void Found(Turn turn)
    {
        var rules = turn.Tables["population"];
        var dice = new Random(turn.Seed);
        var id = Lords.FirstSeeded;
        var names = new Queue<string>(Combine(rules, "name_starts", "name_ends", "", dice));
        var banners = new Queue<string>(
            Combine(rules, "alliance_starts", "alliance_ends", " ", dice).DistinctBy(TagOf));
        foreach (var (key, row) in turn.Tables["kingdoms"])
        {
            var kingdom = int.Parse(key);
            var lords = new List<LordSummary>();
            var wilds = new Wilds(turn, kingdom);
            var taken = turn.Lords.Where("kingdom = @0", kingdom).Select(lord => lord.Place).ToHashSet();
            var places = turn.Cells.Meadows(kingdom, dice)
                .Where(place => wilds.At(place.X, place.Y) == null && taken.Add(place));
            foreach (var place in places.Take(row.Int("lords")))
                lords.Add(Invent(turn, id++, names.Dequeue(), place, dice));
            for (var i = 0; i < row.Int("alliances"); i++)
                Unite(turn, lords, banners.Dequeue(),
                    dice.Next(rules.Int("least_members"), rules.Int("most_members") + 1));
            lords.ForEach(turn.Lords.Write);
        }
    }

    /// <summary>How a seeded lord compares with others of his castle's level: 1 is usual.</summary>
    public static double StandingOf(Turn turn, long id) =>
        1 + turn.Tables["population"].Real("spread") * (Chance.Mix(turn.Seed, id) % 2001 / 1000.0 - 1);

    private static List<string> Combine(JsonObject rules, string starts, string ends, string between, Random dice)
    {
        var all = (from start in rules.Text(starts).Split(' ', StringSplitOptions.RemoveEmptyEntries)
                   from end in rules.Text(ends).Split(' ')
                   select start + between + end).Distinct().ToList();
        return dice.Draw(all, all.Count);
    }

    private static string TagOf(string name) => (name[..2] + name[name.IndexOf(' ') + 1]).ToUpperInvariant();

    private static LordSummary Invent(Turn turn, long id, string name, Place place, Random dice)
    {
        var rules = turn.Tables["population"];
        // Many are small and few are great.
        var castle = 2 + (int)((rules.Int("best_castle") - 1) * Math.Pow(dice.NextDouble(), 2.2));
        var power = (long)(rules.Real("power") * Math.Pow(castle, rules.Real("power_growth")) * StandingOf(turn, id));
        var looks = new JsonObject
        {
            ["head"] = dice.Pick(rules.Text("heads").Split(' ')), ["sex"] = dice.Next(2),
            ["vip_lv"] = dice.Next(castle / 3 + 1),
        };
        var seen = turn.Now - dice.NextInt64(2 * Calendar.Day);
        return new LordSummary(
            id, name, "", place, castle, castle + dice.Next(castle), power, dice.NextInt64(power / 20), 0, seen, looks);
    }

    /// <summary>The greatest lord who has no alliance yet founds one with his nearest neighbours.</summary>
    private static void Unite(Turn turn, List<LordSummary> lords, string name, int size)
    {
        var alone = lords.Index().Where(lord => lord.Item.Alliance == 0).ToList();
        var leader = alone.MaxBy(lord => lord.Item.Power).Item;
        var alliance = Alliance.Create(turn, leader.Place.Kingdom, name, TagOf(name), leader.Id);
        foreach (var (index, lord) in alone.OrderBy(lord => Distance(lord.Item.Place)).Take(size))
            lords[index] = lord with { Alliance = alliance.Id };

        int Distance(Place place) => 2 * Math.Abs(place.X - leader.Place.X) + Math.Abs(place.Y - leader.Place.Y);
    }
}
