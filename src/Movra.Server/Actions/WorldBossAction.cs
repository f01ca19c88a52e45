using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class WorldBossAction : GameAction
{
    public void view() => Reply.Merge(Invasion.View(Player));

    /// <summary>Returns the rankings of the current invasion or, between two, of the last one.</summary>
    public void ranking()
    {
        var board = Tx.Calendar.Latest(Invasion.Event) is { } period ? Invasion.Board(Tx, period) : null;
        var own = board?.StandingOf(Player, Leaderboard.Lords);
        (Reply["my_rank"], Reply["my_hurt"]) = (own?.Rank ?? 0, $"{own?.Value ?? 0}");
        (Reply["rank"], Reply["group_rank"]) = (Ranked(Leaderboard.Lords), Ranked(Leaderboard.Alliances));

        JsonArray Ranked(int scope) => [.. (board?.Top(scope, 50) ?? []).Select(static row =>
        {
            row["hurt"] = row.Text("num");
            return row;
        })];
    }
}
