using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed class Watchtower(Player player)
{
    private int Height { get; } = player.BestLevel("B13");

    /// <summary>Who marches towards the player, as far as his watchtower sees.</summary>
    public IEnumerable<JsonObject> Sightings =>
    [
        .. player.Tx.Marches.Where("victim = @0 AND owner <> @0 AND leg = @1", player.Id, (int)MarchPhase.Out)
            .Where(march => march.Handler.Alert != MarchAlert.None && march.HasTarget)
            .Select(march => march.Sighting(this)),
        .. Rebellion.Sightings(player),
    ];

    /// <summary>A client asks for what is seen when it hears of a march that it doesn't know.</summary>
    public void Warn()
    {
        foreach (var sighting in Sightings)
            player.Tx.Pushes.ToPlayer(player.Id, AckSyncWatchTower, new JsonObject
            {
                ["type"] = sighting.Int("type"), ["marchId"] = sighting.Text("marching_id"),
                ["time"] = sighting.Long("offensive.end_time"),
            });
    }

    /// <summary>Of all that could be known of an incoming march, what the watchtower is high enough to see.</summary>
    public JsonObject Sighted(JsonObject offensive) => new(offensive
        .Where(fact => player.Tables["watchtower"].Int(fact.Key) <= Height)
        .Select(fact => KeyValuePair.Create(fact.Key, fact.Value?.DeepClone())));

    /// <summary>A round number, as near to the true one as the watchtower allows.</summary>
    public long Estimate(long count)
    {
        var widest = count * player.Tables["watchtower"].Int($"error.{Height}") / 50.0;
        var ten = Math.Pow(10, Math.Floor(Math.Log10(Math.Max(1, widest))));
        var step = ten * (widest >= 5 * ten ? 5 : widest >= 2 * ten ? 2 : 1);
        return (long)(Math.Round(count / step) * step);
    }
}
