using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives technologies to lords whose starting state includes an institute: each at the highest level that the institute
/// allows, if its prerequisites are met.
/// </summary>
internal sealed class StudiesFeature : Feature
{
    /// <summary>Returns the highest level of a technology that an institute of the given level allows.</summary>
    /// <param name="rows">The technology's table rows by level.</param>
    public static int MaxLevelAt(int instituteLevel, JsonNode? rows) =>
        rows.Members().Count(row => row.Key != "0" && row.Value.Int("up_need_buildlv") <= instituteLevel);

    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        var levels = player.Data.GetOrAdd("techView.tech");
        foreach (var (tech, rows) in player.Tables["kelda_technology"]
            .SelectMany(static category => category.Value.Members()))
            if (MaxLevelAt(startingState.Int("institute"), rows) is > 0 and var level
                && rows.At("1.need_tech").Amounts()
                    .All(prerequisite => levels.Long(prerequisite.Id) >= prerequisite.Amount))
                levels[tech] = level;
    }
}
