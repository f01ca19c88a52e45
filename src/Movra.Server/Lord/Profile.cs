using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Calculates what a lord's profile shows in addition to his stored data.</summary>
internal static class Profile
{
    /// <summary>
    /// Returns the lord's statistics by group and id. A row of "kelda_interface" names the "path" of a stored value or
    /// a "deed" to count. If "of" names a second deed, the statistic is the first deed's share in the total of both.
    /// </summary>
    public static JsonObject Statistics(Player player)
    {
        var statistics = new JsonObject();
        foreach (var (_, row) in player.Tables["kelda_interface"])
        {
            double value = row.Text("path") is { Length: > 0 } path
                ? player.Data.Long(path)
                : player.GetTally(row.Text("deed"));
            if (value > 0 && row.Text("of") is { Length: > 0 } other)
                value = Math.Round(value / (value + player.GetTally(other)), 3);
            statistics.Set($"{row.Text("type")}.{row.Text("id")}", value);
        }
        return statistics;
    }

    /// <summary>Returns the player's alliance, his rank in it and his title.</summary>
    public static JsonObject Membership(Player player) => new()
    {
        ["gid"] = $"{player.Alliance?.Id}", ["gshortname"] = player.Alliance?.Tag ?? "",
        ["status"] = (int?)player.Alliance?.RankOf(player.Id) ?? 0,
        ["unionTitle"] = player.Alliance?.TitleOf(player.Id) ?? 0,
    };

    /// <summary>
    /// Returns the lord's mount and the last of the clothes that he wears, for lists that show him full-length. Clients
    /// show the whole suit to which this piece belongs.
    /// </summary>
    public static JsonObject Outfit(Player player) => new()
    {
        ["mounts_id"] = player.Data.Text("Rideview.on"),
        ["fashion_id"] = player.Data.At("lord.dressOn").Members().LastOrDefault().Key ?? "",
    };

    /// <summary>Returns the values of the buffs that profiles show, grouped by type.</summary>
    public static JsonObject Buffs(Player player, Func<string, double> valueOf)
    {
        var buffs = new JsonObject();
        foreach (var (key, row) in player.Tables["kelda_buff_type"])
            if (row.Text("surface_open") == "true")
                buffs.Set($"{row.Int("type_show")}.{key}", Math.Round(valueOf(key), 4));
        return buffs;
    }
}
