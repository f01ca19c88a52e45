using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives players who start at a later stage of the game all technologies that their institute's level allows.
/// </summary>
internal sealed class StudiesFeature : Feature
{
    /// <summary>Returns the highest level of a technology that an institute of the given level allows.</summary>
    /// <param name="rows">The technology's table rows by level.</param>
    public static int MaxLevelAt(int institute, JsonNode? rows) =>
        rows.Members().Count(row => row.Key != "0" && row.Value.Int("up_need_buildlv") <= institute);

    public override void InitializePlayer(Player player, JsonObject stage)
    {
        var known = player.Data.GetOrAdd("techView.tech");
        foreach (var (tech, rows) in player.Tables["kelda_technology"]
            .SelectMany(static category => category.Value.Members()))
            if (MaxLevelAt(stage.Int("institute"), rows) is > 0 and var level
                && rows.At("1.need_tech").Amounts().All(need => known.Long(need.Id) >= need.Amount))
                known[tech] = level;
    }
}
