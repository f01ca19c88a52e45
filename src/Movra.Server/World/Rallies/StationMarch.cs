namespace Movra.Server;

/// <summary>
/// An army with heroes that is stationed in an ally's castle. A castle has room for only one such army.
/// </summary>
internal sealed class StationMarch : GuestMarch
{
    public override MarchType Type => MarchType.Garrison;

    public override MarchAlert Alert => MarchAlert.Garrison;

    protected override void RefuseIfFull(March march, Player host)
    {
        if (new Embassy(host).GuestArmies(Type).Count > 0)
            throw new RefusalException("msg_station_taken");
    }

    [NpcActivity]
    private static bool AllyStations(Player player) => TrySendNpcArmy(player, MarchType.Garrison, heroCount: 3);
}
