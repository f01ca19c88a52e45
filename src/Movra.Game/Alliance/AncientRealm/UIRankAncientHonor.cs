namespace Movra.Game;

/// <summary>The rankings of the ancient realm by honour or kills, for players, alliances and kingdoms.</summary>
public class UIRankAncientHonor : RealmScreen
{
    private const int Kills = 2, MaxRank = 200;

    private int m_rank_type = 1, m_task_type;

    private UIToggleEx Kinds => xWidget<UIToggleEx>("ToggleType");

    private UIToggleEx Scopes => xWidget<UIToggleEx>("Toggle");

    public static void Show() => Open("RankAncientHonorUI");

    public override void UpdateUI()
    {
        ShowPeriod(World.GetAncientRankStartTime(), World.GetAncientRankEndTime());
        m_task_type = 0;
        SelectRanking(m_rank_type, 1);
        Poll(Fetch);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", () => UIAncientTaskRankReward.ShowHonorRankReward(m_task_type));
        Kinds.SetListener(() =>
            SelectRanking(Kinds.currentTab!.Name.AsNumber(), Kinds.currentTab.Name == $"{m_rank_type}"
                ? m_task_type : 1));
        Scopes.SetListener(() => SelectRanking(m_rank_type, Scopes.currentTab!.Name.AsNumber()));
    }

    private void SelectRanking(int kind, int scope)
    {
        if ((kind, scope) == (m_rank_type, m_task_type))
            return;
        (m_rank_type, m_task_type) = (kind, scope);
        Kinds.SetTab($"{kind}", false);
        Scopes.SetTab($"{scope}", false);
        SetActive("DetailBtn", kind != Kills);
        SetText("SubTitle3", Text(kind == Kills ? "word_number" : "point_honor"));
        UpdateRankContent(JsonTree.Empty);
        Object.ScrollToStart("ScrollView");
        Fetch();
    }

    private void Fetch()
    {
        var (kind, scope) = (m_rank_type, m_task_type);
        if (!World.IsOpenAncient())
            return;
        var draw = WhileOpen(reply =>
        {
            if ((kind, scope) == (m_rank_type, m_task_type))
                UpdateRankContent(reply);
        });
        if (kind == Kills)
            WorldController.RequestAncientKillRank(scope, draw);
        else
            WorldController.RequestHonorRank(scope, draw);
    }

    private void UpdateRankContent(JsonTree page)
    {
        var rows = page.GetSubJsonTreeList("rank_list");
        var list = RankList.Of(RankList.CodeOfScope(m_task_type));
        var ownRank = page.GetInt("my_rank");
        List("list").Fill(rows, (view, row) =>
        {
            list.Draw(view, row, PlayerInfo.k_lord);
            if (m_task_type == 1)
                DrawFace(view, row);
        });
        SetActive("label_no_rank", rows.Count == 0);
        SetText("MyRankingNo",
            page.IsEmpty ? "" : Text("clan_function_57", ownRank is > 0 and <= MaxRank ? $"{ownRank}" : $"{MaxRank}+"));
        SetActive("Tip", !page.IsEmpty && m_rank_type != Kills);
    }
}
