using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Lifetime goals with several levels. The player gets the rewards for new levels when he next opens his achievements.
/// Some levels also bring a title.
/// </summary>
internal static class Achievements
{
    /// <summary>
    /// Gives the player the rewards for new levels, and adds the levels and progress of all achievements to a reply.
    /// </summary>
    public static void GrantRewardsAndFillView(Player player, JsonObject view)
    {
        foreach (var (type, levels) in player.Tables["lord_achievement"])
        {
            var (progress, level) = GetProgress(player, type);
            for (var rewardedLevel = player.ServerData.Int(
                "achievements." + type) + 1; rewardedLevel <= level; rewardedLevel++)
            {
                player.Gain(levels.At($"{rewardedLevel}.reward"));
                player.ServerData.Set("achievements." + type, rewardedLevel);
            }
            view[type] = new JsonObject { ["lv"] = level, ["cur"] = progress };
        }
    }

    public static IEnumerable<string> Titles(Player player) => player.Tables["lord_title"]
        .Where(title => GetProgress(player, title.Value.Text("achievement")).Level >= title.Value.Int("level"))
        .Select(title => title.Key);

    /// <summary>
    /// Returns the progress and the level of an achievement. The level never drops below one whose reward has been
    /// paid, even if the progress does.
    /// </summary>
    private static (long Progress, int Level) GetProgress(Player player, string type)
    {
        var progress = Goal.Of(player.Tables, "achievement", type).Progress(player);
        var level = player.Tables["lord_achievement"][type].Members()
            .Count(row => row.Value.Long("params.num") <= progress);
        return (progress, Math.Max(level, player.ServerData.Int("achievements." + type)));
    }
}
