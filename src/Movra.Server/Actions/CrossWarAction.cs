namespace Movra.Server;

/// <summary>The war between kingdoms.</summary>
internal sealed class CrossWarAction : GameAction
{
    private const int OwnAlliance = 5, LastList = 7;

    public void view() => Reply.Merge(CrossWar.View(Player));

    public void scoreView()
    {
        if (CrossWar.Shown(Turn) is not { } run)
            return;
        (Reply["s_time"], Reply["e_time"]) = (run.Start, run.End);
        Reply["score"] = CrossWar.BoardOf(Turn, run).ValueOf(Player, CrossWar.ScopeOf(Form.Id("type")));
    }

    /// <summary>All kingdoms fight in one war, so its lists are those of the world too.</summary>
    public void rankCrossList()
    {
        var type = Form.Number("type", 1, LastList);
        var run = Turn.Calendar.Latest(CrossWar.Event);
        (Reply["s_time"], Reply["e_time"]) = (run?.Start ?? 0, run?.End ?? 0);
        var scope = type <= 2 ? Contest.Kingdoms : type <= OwnAlliance ? Contest.Lords : Contest.Alliances;
        if (run != null)
            Reply.Merge(CrossWar.BoardOf(Turn, run.Value).Page(Player, scope, amongAllies: type == OwnAlliance));
    }
}
