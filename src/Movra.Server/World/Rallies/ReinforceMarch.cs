using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Soldiers who reinforce an ally's castle. The ally's embassy limits their number.</summary>
internal sealed class ReinforceMarch : GuestMarch
{
    public override MarchType Type => MarchType.Reinforce;

    public override MarchAlert Alert => MarchAlert.Reinforcement;

    public override void Prepare(March march, Cell target, JsonObject request)
    {
        base.Prepare(march, target, request);
        new Protection(march.Lord).EndShield();
    }

    protected override void RefuseIfFull(March march, Player host)
    {
        var embassy = new Embassy(host);
        if (embassy.ReinforcementCount + march.Army.Size > embassy.Limit)
            throw new RefusalException("Maincity_204");
    }

    [NpcActivity]
    private static bool AllyReinforces(Player player) => TrySendNpcArmy(player, MarchType.Reinforce);
}
