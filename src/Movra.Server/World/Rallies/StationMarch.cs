namespace Movra.Server;

/// <summary>A whole army with its heroes; a castle takes one.</summary>
internal sealed class StationMarch : GuestMarch
{
    public override MarchType Type => MarchType.Garrison;

    public override Warning Warning => Warning.Garrison;

    protected override void CheckRoom(March march, Player host)
    {
        if (new Embassy(host).Guests(Type).Count > 0)
            throw new Refusal("msg_station_taken");
    }

    [Habit]
    private static bool AllyStations(Player player) => SendAlly(player, MarchType.Garrison, heroes: 3);
}
