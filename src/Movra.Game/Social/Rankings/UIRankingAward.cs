namespace Movra.Game;

/// <summary>
/// Shows the rewards for waves, points and ranks in the fight against the rebels, and the player's progress.
/// </summary>
public class UIRankingAward : SocialScreen
{
    public const string Screen = "RankingAwardUI";

    private JsonTree m_standing = JsonTree.Empty;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("TabInfo");

    private bool IsOfAlliances => Tabs.currentTab!.Name == "AllianceScoreRank";

    public static void Show(JsonTree msg, string tabName)
    {
        msg.SetString("tabName", tabName);
        UIMgr.instance.ShowUI(Screen, msg);
    }

    [Callable]
    public void RefreshView(JsonTree data)
    {
        m_standing = data;
        DrawTab();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("RulesBtn",
            static () => UIRule.Show(RULE_TYPE.COMMON, Text("activity_traitor_rule2"), "station_function_12"));
        OnTap("HistoryRankBtn", () => Player.GetZubActivityController()
            .UpdateRebellionAttackRanking(IsOfAlliances ? 2 : 1, new XUIEventCallback(this, UIHistoryRank.Show)));
    }

    protected override void Draw()
    {
        m_standing = Args;
        Tabs.SetListener(() =>
        {
            DrawTab();
            GetSection("GoalView").ScrollToStart("ScrollView");
        }).SetTab(Args.GetString("tabName", "DefReward"));
    }

    private void DrawTab()
    {
        var (waves, ownScore, allianceScore) =
            (m_standing.GetInt("win_num"), m_standing.GetInt("person_score"), m_standing.GetInt("guild_score"));
        switch (Tabs.currentTab!.Name)
        {
            case "DefReward":
                DrawHeader(NameValue("traitor_def_suc_my", waves), "", "traitor_def_tips1");
                DrawGoals("rebel_def_reward", row => row.GetInt("lve") <= waves, static (_, row) =>
                    (NameValue("traitor_def_wave", row.GetInt("lve")), ""));
                break;
            case "AllianceScore":
                DrawHeader(Text("myPoints_value", NumberFormat.Grouped(ownScore)),
                    Text("clanPoints_value", NumberFormat.Grouped(allianceScore)), "activity_traitor_tips1");
                DrawGoals("rebel_union_reward",
                    row => row.GetInt("integral_p") <= ownScore && row.GetInt("integral_u") <= allianceScore,
                    static (key, row) =>
                    (Text("traitor_rewards", key),
                        Text("traitor_myPoints", NumberFormat.Grouped(row.GetInt("integral_p"))) + "\n"
                        + Text("traitor_clanPoints", NumberFormat.Grouped(row.GetInt("integral_u")))));
                break;
            default:
                if (IsOfAlliances)
                    DrawHeader(Text("clanPoints_value", NumberFormat.Grouped(allianceScore)),
                        Text("word_clanRank_value", m_standing.GetString("guild_rank")), null);
                else
                    DrawHeader(Text("myPoints_value", NumberFormat.Grouped(ownScore)),
                        Text("clan_function_57", m_standing.GetString("person_rank")), null);
                GetSection("ScoreRankView").List("list")
                    .ShowRankRewards(ConfigManager.Row("rebel_rank", IsOfAlliances ? "union" : "personal"));
                break;
        }
    }

    private SceneObject GetSection(string name) => xSubObject(name);

    /// <param name="helpTextKey">The key of the text that the help button shows; null to hide the button.</param>
    private void DrawHeader(string scoreText, string rankText, string? helpTextKey)
    {
        SetText("Score", scoreText);
        SetText("Rank", rankText);
        GetSection("Info").ShowOnly(helpTextKey is null ? "ScoreRankView" : "GoalView");
        SetActive("HistoryRankBtn", helpTextKey is null);
        SetActive("DetailBtn", helpTextKey is not null);
        OnTap("DetailBtn", () => UIMgr.instance.ShowMessageBox(Text(helpTextKey!)));
    }

    /// <summary>
    /// Lists the goals of a table. Only the last goal that has been reached is marked, because only that one is
    /// rewarded.
    /// </summary>
    private void DrawGoals(string table, Func<JsonTree, bool> isReached,
        Func<string, JsonTree, (string Title, string Conditions)> describe)
    {
        var goals = ConfigManager.Table(table).SubTrees().ToList();
        var reached = goals.LastOrDefault(goal => isReached(goal.Row)).Key;
        GetSection("GoalView").List("list").Fill(goals, (row, goal) =>
        {
            var (title, conditions) = describe(goal.Key, goal.Row);
            row.ShowGoal(title, goal.Row.Goods("reward"));
            row.SetText("Conditions", conditions);
            row.SetActive("Reach", goal.Key == reached);
        });
    }
}
