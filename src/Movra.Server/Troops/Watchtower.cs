using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class Watchtower(Player player)
{
    private int Level { get; } = player.HighestLevel("B13");

    /// <summary>The marches towards the player, with as many details as his watchtower reveals.</summary>
    public IEnumerable<JsonObject> Sightings =>
    [
        .. player.Tx.Marches.Where("victim = @0 AND owner <> @0 AND leg = @1", player.Id, (int)MarchPhase.Out)
            .Where(march => march.Handler.Alert != MarchAlert.None && march.IsTargetLordThere)
            .Select(march => march.Sighting(this)),
        .. Rebellion.Sightings(player),
    ];

    /// <summary>
    /// Warns the client of each march towards the player. The client then requests the details of those it doesn't
    /// know.
    /// </summary>
    public void Warn()
    {
        foreach (var sighting in Sightings)
            player.Tx.Pushes.ToPlayer(player.Id, AckSyncWatchTower, new JsonObject
            {
                ["type"] = sighting.Int("type"), ["marchId"] = sighting.Text("marching_id"),
                ["time"] = sighting.Long("offensive.end_time"),
            });
    }

    /// <summary>Returns only the data about a march that the watchtower's level reveals.</summary>
    public JsonObject GetVisibleFacts(JsonObject offensive) => new(offensive
        .Where(field => player.Tables["watchtower"].Int(field.Key) <= Level)
        .Select(field => KeyValuePair.Create(field.Key, field.Value?.DeepClone())));

    /// <summary>Returns a rounded count, which is more exact the higher the watchtower's level is.</summary>
    public long Estimate(long count)
    {
        var maxError = count * player.Tables["watchtower"].Int($"error.{Level}") / 50.0;
        var magnitude = Math.Pow(10, Math.Floor(Math.Log10(Math.Max(1, maxError))));
        var roundingUnit = magnitude * (maxError >= 5 * magnitude ? 5 : maxError >= 2 * magnitude ? 2 : 1);
        return (long)(Math.Round(count / roundingUnit) * roundingUnit);
    }
}
