using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Goals of a lifetime, in levels. Each level brings diamonds when the player next looks at them, and some bring a
/// title.
/// </summary>
internal static class Achievements
{
    public static void Show(Player player, JsonObject view)
    {
        foreach (var (type, levels) in player.Tables["lord_achievement"])
        {
            var (progress, level) = Reached(player, type);
            for (var paid = player.ServerData.Int("achievements." + type) + 1; paid <= level; paid++)
            {
                player.Gain(levels.At($"{paid}.reward"));
                player.ServerData.Set("achievements." + type, paid);
            }
            view[type] = new JsonObject { ["lv"] = level, ["cur"] = progress };
        }
    }

    public static IEnumerable<string> Titles(Player player) => player.Tables["lord_title"]
        .Where(title => Reached(player, title.Value.Text("achievement")).Level >= title.Value.Int("level"))
        .Select(title => title.Key);

    /// <summary>A level that was paid for stays, also when power has fallen since.</summary>
    private static (long Progress, int Level) Reached(Player player, string type)
    {
        var progress = Goal.Of(player.Tables, "achievement", type).Progress(player);
        var level = player.Tables["lord_achievement"][type].Members()
            .Count(row => row.Value.Long("params.num") <= progress);
        return (progress, Math.Max(level, player.ServerData.Int("achievements." + type)));
    }
}
