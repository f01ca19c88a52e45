namespace Movra.Server;

internal sealed partial class WorldwarAction
{
    private const int RebelsRun = 1, RebelsAhead = 2;

    /// <summary>Between two runs the points are those of the last.</summary>
    public void rebelView()
    {
        var running = Turn.Calendar.Running(Rebellion.Event);
        Reply["fn"] = running == null ? RebelsAhead : RebelsRun;
        Reply["last_time"] = (running?.End ?? Turn.Calendar.Next(Rebellion.Event)!.Value.Start) - Now;
        Reply["call_rebel"] = Rebellion.MayCall(Player);
        if (Rebellion.Of(Turn, Player.AllianceId) is { } rebels && rebels.End > Now)
            Reply.Merge(rebels.View());
        if (Turn.Calendar.Latest(Rebellion.Event) is not { } run)
            return;
        Reply["win_num"] = Player.StateIn(run).Int("waves");
        foreach (var (name, scope) in ((string, int)[])[("person", Contest.Lords), ("guild", Contest.Alliances)])
            if (Rebellion.Board(Turn, run).StandingOf(Player, scope) is { } standing)
                (Reply[name + "_score"], Reply[name + "_rank"]) = (standing.Value, $"{standing.Rank}");
    }

    public void callRebel() => Reply.Merge(Rebellion.Call(Player).View());
}
