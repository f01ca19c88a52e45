using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Returns the state and the rankings of the war between kingdoms.</summary>
internal sealed class CrossWarAction : GameAction
{
    public const int RankingCount = 7;

    private const int AlliesRanking = 5;

    /// <summary>
    /// Returns one of the war's rankings: of kingdoms (types 1 and 2), lords (3 and 4), the player's allies (5) or
    /// alliances (6 and 7). Both types of a pair return the same ranking, because all kingdoms fight in one war.
    /// </summary>
    public static JsonObject RankingOf(Player viewer, Period period, int type) => CrossWar.BoardOf(viewer.Tx, period)
        .Page(viewer, type <= 2 ? Leaderboard.ByKingdom : type <= AlliesRanking
            ? Leaderboard.ByLord : Leaderboard.ByAlliance,
            amongAllies: type == AlliesRanking);

    public void view() => Reply.Merge(CrossWar.View(Player));

    public void scoreView()
    {
        if (CrossWar.ShownPeriod(Tx) is not { } period)
            return;
        (Reply["s_time"], Reply["e_time"]) = (period.Start, period.End);
        Reply["score"] = CrossWar.BoardOf(Tx, period).ValueOf(Player, CrossWar.GroupingOf(Form.Id("type")));
    }

    public void rankCrossList()
    {
        var type = Form.Int("type", 1, RankingCount);
        var period = Tx.Calendar.Latest(CrossWar.Event);
        (Reply["s_time"], Reply["e_time"]) = (period?.Start ?? 0, period?.End ?? 0);
        if (period != null)
            Reply.Merge(RankingOf(Player, period.Value, type));
    }
}
