namespace Movra.Game;

/// <summary>
/// The expedition: the player's score with its stages, the rewards of the ranking, and the ranking itself.
/// </summary>
public class UIExpedition : EventScreen
{
    private const string ViewPath = "expeditionActivityView";
    private const int RankRows = 50;

    private JsonTree m_expedition = JsonTree.Empty;

    private static bool IsBattlefield => GlobalManager.SELF_IN_ANCIENT;

    private static string TablePrefix => IsBattlefield ? "ancient_expedition_" : "hero_expedition_";

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    public static void Show(bool hasStarted, int startTime)
    {
        if (!hasStarted)
        {
            Open("ExpeditionUI", "activity_start", false, "activity_start_time", startTime);
            return;
        }
        ActivityController.GetExpeditionData(static reply =>
        {
            reply["activity_start"] = true;
            UIMgr.instance.ShowUI("ExpeditionUI", reply);
        });
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_expedition = e.ps;
        Store.SetSubJsonTree(ViewPath, m_expedition, fireEvent: false);
        Object.ShowBanner("expedition");
        SetText("title", Text(IsBattlefield ? "battlefield_expedition" : "word_EXPEDITION"));
        SetText("PromptDes", IsBattlefield
            ? $"{Text("battlefield_expedition_desc1")}\n[EF7865]({Text("kill_ek_soldier")})[-]" : Text(
                "expedition_tips_2"));
        var isStarted = m_expedition.GetBool("activity_start");
        var secondsLeft = m_expedition.GetInt(isStarted ? "act_end_time" : "activity_start_time") - Now;
        Object.StartCountdown("clock", secondsLeft, CloseUI, isStarted ? "personal_activity_3" : "word_StartSoon");
        if (isStarted && secondsLeft < 1)
            SetText("PromptDes", Text("msg_event_end"));
        OnTap("DetailBtn",
            static () => ShowRules(IsBattlefield ? "battlefield_expedition_desc2" : "HeroExpedition_Rules1"));
        Tabs.SetListener(UpdateUI).SetTab("score");
        Poll(() =>
        {
            if (Tabs.currentTab!.Name == "rank")
                UpdateUI();
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, ViewPath + ".score");
    }

    private void UpdateUI()
    {
        var tab = Tabs.currentTab!.Name;
        xSubObject("ui").ShowOnly(tab);
        if (tab == "score")
            UpdateScoreUI();
        else if (tab == "reward")
            xSubObject("ui/reward").List("list").ShowRankRewards(Table(TablePrefix + "rank"));
        else
            ActivityController.GetExpeditionRankList(1, RankRows, WhileOpen(UpdateRankUI));
    }

    private void UpdateScoreUI()
    {
        var row = Table(TablePrefix + "reward", m_expedition.GetString("cfg_key", "1"));
        var score = m_expedition.GetInt("score");
        var stages = row.SubTrees().Select(static stage => stage.Row).ToList();
        xSubObject("ui/score").ShowScore(
            score, stages.ConvertAll(static stage => stage.GetInt("target")),
            ActivityController.GetExpeditionActivitySliderVal(row, score, stages.Count));
        var isStarted = m_expedition.GetBool("activity_start");
        SetActive("curScores", isStarted);
        SetActive("nextScores", isStarted);
        xSubObject("ui/score").List("list").Fill(stages.Index(), (cell, stage) =>
        {
            var goods = stage.Item.Goods("reward");
            if (stage.Item.GetInt("personal_score") is > 0 and var honour)
                goods.Add(new ID_Count("HONOR_P", honour));
            cell.ShowGoal(Text("personal_activity_10") + (stage.Index + 1), goods, score, stage.Item.GetInt("target"));
            cell.SetActive("Hook", score >= stage.Item.GetInt("target"));
        });
    }

    private void UpdateRankUI(JsonTree reply)
    {
        var lords = reply.GetSubJsonTreeList("rank_list");
        SetActive("rank_none", lords.Count == 0);
        xSubObject("ui/rank").List("list").Fill(lords, (row, lord) =>
        {
            var alliance = lord.GetString("g_s_name") is { Length: > 0 } tag
                ? $"[{tag}]{lord.GetString("g_name")}"
                : "";
            row.ShowRankedLord(lord, lord.GetString("name"), alliance, $"{lord.GetInt("score"):N0}");
            if (lord.GetString("country_code") is { Length: > 0 } country)
                row.GetWidget<Sprite>("flag").SetSpriteName("flag_" + country);
        });
    }
}
