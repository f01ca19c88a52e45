using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>Replaces what his client keeps at a path of its store.</summary>
    public void PushProperty(string path, JsonNode value) => Tx.Pushes.ToPlayer(Id, AckNoticeKv, new JsonObject
    {
        ["kv"] = new JsonArray(new JsonObject { ["k"] = path, ["v"] = value.ToJsonString() }),
    });

    /// <summary>Tells the whole kingdom of a deed, by its row in the table "kelda_system_notice".</summary>
    public void Announce(string row, params string[] words) =>
        Tx.Pushes.ToKingdom(Place.Kingdom, AckSysNoticeMessage, new JsonObject
        {
            ["tpId"] = row,
            ["data"] = new JsonArray(
                [.. words.Select(static word => new JsonObject { ["str"] = word })]).ToJsonString(),
        });
}
