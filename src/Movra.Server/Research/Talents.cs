using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The talents on the player's active talent page. "genius" contains their levels, each of which costs one point.
/// </summary>
internal sealed class Talents(Player player)
{
    public int LevelOf(string id) => player.Data.Int("genius." + id);

    /// <summary>Returns a talent's table rows by level, whatever its type.</summary>
    public JsonObject? RowsOf(string id) =>
        player.Tables["kelda_genius"].Select(type => type.Value.Tree(id)).FirstOrDefault(rows => rows != null);

    /// <summary>
    /// Learns up to the given number of levels, limited by the talent's highest level and the available points. At
    /// least one of the talent's prerequisites must be met.
    /// </summary>
    public void Learn(string id, int levels)
    {
        var rows = RowsOf(id) ?? throw new RefusalException("msg_impossible_check");
        var level = LevelOf(id);
        if (level >= rows.Count - 1)
            throw new RefusalException("msg_code_118");
        if (rows.Tree($"{level}.need_tech") is { } prerequisites
            && !prerequisites.Amounts().Any(prerequisite => LevelOf(prerequisite.Id) >= prerequisite.Amount))
            throw new RefusalException("lord_talents_10");
        var (data, points) = (player.Data, player.Data.Int("genius_point"));
        var newLevels = Math.Min(Math.Min(levels, rows.Count - 1 - level), points);
        if (newLevels < 1)
            throw new RefusalException("msg_talent_no_points");
        data.Set("genius." + id, level + newLevels);
        data["genius_point"] = points - newLevels;
        data.Set("genius_page.used_point", data.Int("genius_page.used_point") + newLevels);
        player.Recalculate();
    }

    /// <summary>Raises a talent's first prerequisite to the level that the talent requires.</summary>
    /// <returns>The id of the prerequisite.</returns>
    public string LearnPrerequisite(string id)
    {
        var (prerequisite, level) = RowsOf(id).At($"{LevelOf(id)}.need_tech").Amounts().FirstOrDefault();
        if (prerequisite == null || LevelOf(prerequisite) >= level)
            throw new RefusalException("msg_impossible_check");
        Learn(prerequisite, (int)level - LevelOf(prerequisite));
        return LevelOf(prerequisite) >= level ? prerequisite : throw new RefusalException("msg_talent_no_points");
    }
}
