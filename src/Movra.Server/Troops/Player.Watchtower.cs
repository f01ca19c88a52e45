using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    private const string WatchtowerType = "B13";

    /// <summary>Of all that could be known of an incoming march, what the player's watchtower is high enough to see.</summary>
    public JsonObject Sighted(JsonObject offensive)
    {
        var level = BestLevel(WatchtowerType);
        return new JsonObject(offensive.Where(fact => _tables["watchtower"].Int(fact.Key) <= level)
            .Select(fact => KeyValuePair.Create(fact.Key, fact.Value?.DeepClone())));
    }
}
