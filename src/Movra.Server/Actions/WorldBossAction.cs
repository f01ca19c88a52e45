using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class WorldBossAction : GameAction
{
    public void view() => Reply.Merge(Invasion.View(Player));

    /// <summary>Between two invasions it tells of the last.</summary>
    public void ranking()
    {
        var board = Turn.Calendar.Latest(Invasion.Event) is { } run ? Invasion.Board(Turn, run) : null;
        var own = board?.StandingOf(Player, Contest.Lords);
        (Reply["my_rank"], Reply["my_hurt"]) = (own?.Rank ?? 0, $"{own?.Value ?? 0}");
        (Reply["rank"], Reply["group_rank"]) = (Ranked(Contest.Lords), Ranked(Contest.Alliances));

        JsonArray Ranked(int scope) => [.. (board?.Top(scope, 50) ?? []).Select(static row =>
        {
            row["hurt"] = row.Text("num");
            return row;
        })];
    }
}
