using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class AutoGatheringFeature : Feature
{
    public override void AddLoginData(Player player, JsonObject data) =>
        (data["ac_unlock"], data["autocollect"]) = (1, new AutoGathering(player).Status);
}
