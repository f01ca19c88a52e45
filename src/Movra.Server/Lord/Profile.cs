using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What a lord's profile tells besides his data.</summary>
internal static class Profile
{
    /// <summary>
    /// By group and id, as the table "kelda_interface" lists them: a "deed", its share "of" two, or the value at a
    /// "path".
    /// </summary>
    public static JsonObject Statistics(Player player)
    {
        var figures = new JsonObject();
        foreach (var (_, row) in player.Tables["kelda_interface"])
        {
            double value = row.Text("path") is { Length: > 0 } path
                ? player.Data.Long(path)
                : player.Tally(row.Text("deed"));
            if (value > 0 && row.Text("of") is { Length: > 0 } other)
                value = Math.Round(value / (value + player.Tally(other)), 3);
            figures.Set($"{row.Text("type")}.{row.Text("id")}", value);
        }
        return figures;
    }

    /// <summary>His alliance, with his rank and his title in it.</summary>
    public static JsonObject Membership(Player player) => new()
    {
        ["gid"] = $"{player.Alliance?.Id}", ["gshortname"] = player.Alliance?.Tag ?? "",
        ["status"] = (int?)player.Alliance?.RankOf(player.Id) ?? 0,
        ["unionTitle"] = player.Alliance?.TitleOf(player.Id) ?? 0,
    };

    /// <summary>The mount that he rides and what he wears, for lists that show him from head to foot.</summary>
    public static JsonObject Outfit(Player player) => new()
    {
        ["mounts_id"] = player.Data.Text("Rideview.on"),
        ["fashion_id"] = player.Data.At("lord.dressOn").Members().LastOrDefault().Key ?? "",
    };

    /// <summary>The buffs that are shown, by their type.</summary>
    public static JsonObject Buffs(Player player, Func<string, double> valueOf)
    {
        var buffs = new JsonObject();
        foreach (var (key, row) in player.Tables["kelda_buff_type"])
            if (row.Text("surface_open") == "true")
                buffs.Set($"{row.Int("type_show")}.{key}", Math.Round(valueOf(key), 4));
        return buffs;
    }
}
