using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The war between kingdoms.</summary>
internal sealed class CrossWarAction : GameAction
{
    public const int LastList = 7;

    private const int OwnAlliance = 5;

    /// <summary>All kingdoms fight in one war, so its lists are those of the world too.</summary>
    public static JsonObject ListOf(Player viewer, Period period, int type) => CrossWar.BoardOf(viewer.Tx, period)
        .Page(viewer, type <= 2 ? Leaderboard.Kingdoms : type <= OwnAlliance
            ? Leaderboard.Lords : Leaderboard.Alliances,
            amongAllies: type == OwnAlliance);

    public void view() => Reply.Merge(CrossWar.View(Player));

    public void scoreView()
    {
        if (CrossWar.ShownPeriod(Tx) is not { } period)
            return;
        (Reply["s_time"], Reply["e_time"]) = (period.Start, period.End);
        Reply["score"] = CrossWar.BoardOf(Tx, period).ValueOf(Player, CrossWar.ScopeOf(Form.Id("type")));
    }

    public void rankCrossList()
    {
        var type = Form.Int("type", 1, LastList);
        var run = Tx.Calendar.Latest(CrossWar.Event);
        (Reply["s_time"], Reply["e_time"]) = (run?.Start ?? 0, run?.End ?? 0);
        if (run != null)
            Reply.Merge(ListOf(Player, run.Value, type));
    }
}
