namespace Movra.Server;

/// <summary>Soldiers for an ally, as many as his embassy has room for.</summary>
internal sealed class ReinforceMarch : GuestMarch
{
    private const int SeededShare = 4;

    public override MarchType Type => MarchType.Reinforce;

    public override Warning Warning => Warning.Reinforcement;

    protected override void CheckRoom(March march, Player host)
    {
        if (host.Reinforcements + march.Army.Size > host.EmbassyLimit)
            throw new Refusal("Maincity_204");
    }

    [Habit]
    private static bool AllyReinforces(Player player)
    {
        var turn = player.Turn;
        if (!player.HasAlliance || player.Reinforcements > 0 || player.Own.Text("reinforced") == player.Today
            || Habits.Somebody(turn, "alliance = @0 AND kingdom = @1", player.AllianceId, player.Place.Kingdom) is not { } ally
            || turn.Marches.Obstacle(turn.PlayerOf(ally.Id), MarchType.Reinforce, turn.Cells.At(player.Place)) != null
            || Army.Spare(turn.PlayerOf(ally.Id), player.EmbassyLimit / SeededShare) is not { Size: > 0 } army)
            return false;
        player.Own["reinforced"] = player.Today;
        turn.Marches.Send(turn.PlayerOf(ally.Id), MarchType.Reinforce, player.Place, army);
        return true;
    }
}
