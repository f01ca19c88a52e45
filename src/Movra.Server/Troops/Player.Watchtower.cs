using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    private const string WatchtowerType = "B13";

    /// <summary>Who marches towards him, as far as his watchtower sees.</summary>
    public IEnumerable<JsonObject> Sightings =>
    [
        .. Turn.Marches.Where("victim = @0 AND owner <> @0 AND leg = @1", Id, (int)Leg.Out)
            .Where(march => march.Kind.Warning != Warning.None && march.HasTarget).Select(march => march.Sighting(this)),
        .. Rebellion.Sightings(this),
    ];

    /// <summary>A client asks for what is seen when it hears of a march that it doesn't know.</summary>
    public void WarnOfMarches()
    {
        foreach (var sighting in Sightings)
            Turn.Pushes.ToPlayer(Id, Shell.Pb3.Proto.Types.No.AckSyncWatchTower, new JsonObject
            {
                ["type"] = sighting.Int("type"), ["marchId"] = sighting.Text("marching_id"), ["time"] = sighting.Number("offensive.end_time"),
            });
    }

    /// <summary>Of all that could be known of an incoming march, what the player's watchtower is high enough to see.</summary>
    public JsonObject Sighted(JsonObject offensive)
    {
        var level = BestLevel(WatchtowerType);
        return new JsonObject(offensive.Where(fact => _tables["watchtower"].Int(fact.Key) <= level)
            .Select(fact => KeyValuePair.Create(fact.Key, fact.Value?.DeepClone())));
    }

    /// <summary>A round number, as near to the true one as the player's watchtower allows.</summary>
    public long Estimate(long count)
    {
        var widest = count * _tables["watchtower"].Int($"error.{BestLevel(WatchtowerType)}") / 50.0;
        var ten = Math.Pow(10, Math.Floor(Math.Log10(Math.Max(1, widest))));
        var step = ten * (widest >= 5 * ten ? 5 : widest >= 2 * ten ? 2 : 1);
        return (long)(Math.Round(count / step) * step);
    }
}
