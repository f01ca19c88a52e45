namespace Movra.Game;

/// <summary>Lists the arena's fights: the player's own, those of the top ranks and the latest.</summary>
public class UIArenaReport : SocialScreen
{
    private JsonTree m_data = JsonTree.Empty;

    private static ArenaController Arena => Player.GetArenaController();

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    public static void Show(int anera_type) => Open("ArenaReportUI", "anera_type", anera_type);

    [Callable]
    public void DrawLog(JsonTree log)
    {
        m_data = log;
        var tab = Tabs.currentTab!.Name;
        var entries = log.GetSubJsonTreeList(tab switch { "1" => "arenaLog", "2" => "top3_log", _ => "new10_log" });
        SetActive("Tip", entries.Count == 0);
        List("fights").Refill(entries, (row, entry) =>
        {
            var description = Describe(entry, tab);
            row.GetWidget<XAge>("txt").SetTextSource(
                () => $"[C83B3B]{XDateEx.ToDateSpace(entry.GetInt("time"))}[-]\n{description}");
            DrawPortrait(row, entry.SubTree("offensive"), "attacker");
            DrawPortrait(row, entry.SubTree("defensive"), "defender");
            row.SetActive("attackerWon", entry.GetInt("win") == 1);
            row.SetActive("defenderWon", entry.GetInt("win") != 1);
            row.SetActive("playback", entry.GetInt("video_hide") != 1);
            row.Need("playback").SetListener(() => Replay(entry.GetString("pk_key")));
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetTab("1", false);
        Tabs.SetListener(() => DrawLog(m_data));
    }

    protected override void Draw()
    {
        Poll(Draw);
        Arena.ReqPKLog(WhileOpen(DrawLog), Args.GetInt("anera_type", 1));
    }

    private static string Describe(JsonTree entry, string tab)
    {
        var (attacker, defender) =
            (UnionTexts.Escaped(entry, "offensive.name"), UnionTexts.Escaped(entry, "defensive.name"));
        var (attackerRank, defenderRank) = (entry.GetInt("offensive.rank"), entry.GetInt("defensive.rank"));
        var (isWon, hasMoved) = (entry.GetInt("win") == 1, entry.GetInt("rank_change") == 2);
        return tab switch
        {
            "1" when entry.GetString("offensive.uid") == Lord.uidk =>
                Text(!isWon ? "arena_tips13" : hasMoved ? "arena_tips12" : "arena_tips19", defender, attackerRank),
            "1" => Text(!isWon ? "arena_tips14" : hasMoved ? "arena_tips15" : "arena_tips20", attacker, defenderRank),
            "2" => Text(isWon ? "arena_tips23" : "arena_tips35", attacker, defender,
                isWon ? attackerRank : defenderRank),
            _ => isWon ? Text(hasMoved ? "arena_tips27" : "arena_tips26", attacker, defender, attackerRank)
            : Text("arena_tips28", defender, attacker),
        };
    }

    private static void Replay(string key)
    {
        if (ConfigManager.misc.GetBool("close_arena_report"))
        {
            ShowMessage("word_funnOpen");
            return;
        }
        Arena.ReqPlaybackDetail(BattleContext.ArenaPk, key, static reply =>
        {
            var version = BattleCodeVersionNo.StringToInt(reply.GetString("pk_data.replay.ver"));
            if (version == 0 || version > BattleCodeVersionNo.core_version)
                ShowMessage(version == 0 ? "msg_notExist_battleReport" : "msg_update_version_01");
            else if (!PlaybackMgr.instance.StartPlaybackBatteByPKData(reply.SubTree("pk_data"), null))
                PlaybackMgr.ShowStatistics(reply.SubTree("pk_data.replay"));
        });
    }
}
