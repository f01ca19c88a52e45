using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>Replaces the value at a path of the client's property store.</summary>
    public void PushProperty(string path, JsonNode value) => Tx.Pushes.ToPlayer(Id, AckNoticeKv, new JsonObject
    {
        ["kv"] = new JsonArray(new JsonObject { ["k"] = path, ["v"] = value.ToJsonString() }),
    });

    /// <summary>
    /// Sends an announcement to everybody in the player's current kingdom. Its text is in a row of
    /// "kelda_system_notice".
    /// </summary>
    public void Announce(string noticeId, params string[] values) =>
        Tx.Pushes.ToKingdom(Place.Kingdom, AckSysNoticeMessage, new JsonObject
        {
            ["tpId"] = noticeId,
            ["data"] = new JsonArray(
                [.. values.Select(static value => new JsonObject { ["str"] = value })]).ToJsonString(),
        });
}
