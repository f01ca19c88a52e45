namespace Movra.Server;

internal sealed partial class WorldwarAction
{
    private const int RebelsRunning = 1, RebelsUpcoming = 2;

    /// <summary>Returns the state of the rebellion. If none is running, the points are those of the last one.</summary>
    public void rebelView()
    {
        var running = Tx.Calendar.Running(Rebellion.Event);
        Reply["fn"] = running == null ? RebelsUpcoming : RebelsRunning;
        Reply["last_time"] = (running?.End ?? Tx.Calendar.Next(Rebellion.Event)!.Value.Start) - Now;
        Reply["call_rebel"] = Rebellion.CanCall(Player);
        if (Rebellion.Current(Tx, Player.AllianceId) is { } rebels && rebels.End > Now)
            Reply.Merge(rebels.View());
        if (Tx.Calendar.Latest(Rebellion.Event) is not { } period)
            return;
        Reply["win_num"] = Player.StateIn(period).Int("waves");
        foreach (var (name, participantKind) in ((string, int)[])[("person", Leaderboard.ByLord),
            ("guild", Leaderboard.ByAlliance)])
            if (Rebellion.Board(Tx, period).StandingOf(Player, participantKind) is { } standing)
                (Reply[name + "_score"], Reply[name + "_rank"]) = (standing.Value, $"{standing.Rank}");
    }

    public void callRebel() => Reply.Merge(Rebellion.Call(Player).View());
}
