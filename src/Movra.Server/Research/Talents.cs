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
        if (rows.Tree($"{level}.need_tech") is { } needs
            && !needs.Amounts().Any(need => LevelOf(need.Id) >= need.Amount))
            throw new RefusalException("lord_talents_10");
        var (data, points) = (player.Data, player.Data.Int("genius_point"));
        var learnt = Math.Min(Math.Min(levels, rows.Count - 1 - level), points);
        if (learnt < 1)
            throw new RefusalException("msg_talent_no_points");
        data.Set("genius." + id, level + learnt);
        data["genius_point"] = points - learnt;
        data.Set("genius_page.used_point", data.Int("genius_page.used_point") + learnt);
        player.Recalculate();
    }

    /// <summary>Learns the first prerequisite of a talent up to the level that it requires.</summary>
    /// <returns>The id of the prerequisite.</returns>
    public string Unlock(string id)
    {
        var (need, level) = RowsOf(id).At($"{LevelOf(id)}.need_tech").Amounts().FirstOrDefault();
        if (need == null || LevelOf(need) >= level)
            throw new RefusalException("msg_impossible_check");
        Learn(need, (int)level - LevelOf(need));
        return LevelOf(need) >= level ? need : throw new RefusalException("msg_talent_no_points");
    }
}
