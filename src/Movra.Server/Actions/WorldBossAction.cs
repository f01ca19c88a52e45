using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class WorldBossAction : GameAction
{
    public void view() => Reply.Merge(Invasion.View(Player));

    /// <summary>Returns the rankings of the current invasion or, if none is running, of the last one.</summary>
    public void ranking()
    {
        var board = Tx.Calendar.Latest(Invasion.Event) is { } period ? Invasion.Board(Tx, period) : null;
        var ownStanding = board?.StandingOf(Player, Leaderboard.ByLord);
        (Reply["my_rank"], Reply["my_hurt"]) = (ownStanding?.Rank ?? 0, $"{ownStanding?.Value ?? 0}");
        (Reply["rank"], Reply["group_rank"]) = (TopStandings(Leaderboard.ByLord), TopStandings(Leaderboard.ByAlliance));

        JsonArray TopStandings(int participantKind) => [.. (board?.Top(participantKind, 50) ?? []).Select(static row =>
        {
            row["hurt"] = row.Text("num");
            return row;
        })];
    }
}
