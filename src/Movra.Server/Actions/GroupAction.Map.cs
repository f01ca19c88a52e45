using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class GroupAction
{
    /// <summary>The overview of a kingdom: the types of monsters that live there.</summary>
    public void getMapViewPos() =>
        Reply["npc_ids"] = new JsonArray([.. Tables["wilds"].At("monsters.types")!.AsArray().Select(type => (JsonNode)type!.ToString())]);
}
