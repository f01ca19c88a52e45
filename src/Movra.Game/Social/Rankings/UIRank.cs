namespace Movra.Game;

/// <summary>Shows one ranking: a podium, the rows and the player's own rank.</summary>
public class UIRank : SocialScreen
{
    private const int PageSize = 200, PodiumSize = 3, RowsPerFrame = 20;

    private List<JsonTree> m_rows = [];

    private string Code => Args.GetBool("isAncientBigEventRank") ? Args.GetString("subTab")
        : RankingFormat.ResolveCode(Args.GetString("tab"), Args.GetString("subTab"));

    private RankingFormat Ranking => RankingFormat.FindByCode(Code);

    public static void Show(string tab, string subTab)
    {
        if (subTab != "CrossWar_5" || CheckUnion())
            Open("RankUI", "tab", tab, "subTab", subTab);
    }

    /// <summary>Shows a ranking of the ancient realm that the caller has already fetched.</summary>
    public static void ShowAncientBigEventRank(string task_id, string rank_type, JsonTree ranking) =>
        Open("RankUI", "isAncientBigEventRank", true, "task_id", task_id, "subTab", rank_type, "info", ranking);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(() =>
        {
            if (Ranking.ValueField == "sword")
                Refresh();
        }, "lord.sword");
    }

    protected override void Draw()
    {
        var task = Args.GetString("task_id");
        SetText("bar/title",
            Text(task == "" ? Ranking.Name : ConfigManager.Row("ancient_task", task).GetString("key")));
        SetText("SubTitle3", Text(ConfigManager.Row("ancient_task", task).GetString("show_key", Ranking.Header)));
        SetActive("RewardBtn", task != "");
        OnTap("RewardBtn", () => UIAncientTaskRankReward.ShowBigEventRankReward(task));
        DrawPage(Args.SubTree("info"));
        Fetch(DrawPage);
        Poll(Refresh);
    }

    private void Fetch(Action<JsonTree> draw)
    {
        var requestedCode = Code;
        var onReply = WhileOpen(page =>
        {
            if (requestedCode == Code)
                draw(page);
        });
        if (requestedCode.Split('_') is [RankingFormat.CrossWar, var type])
            CrossWarController.RequestCrossWarRank(type, onReply);
        else if (Args.GetString("task_id") == "")
            Player.GetRankController().GetRankView(requestedCode, 1, PageSize, onReply);
    }

    /// <summary>Reloads the ranking without changing the scroll position.</summary>
    private void Refresh() => Fetch(page =>
    {
        DrawHeader(page);
        var list = xWidget<XList>("RankContent2");
        list.Resize(Math.Clamp(m_rows.Count - PodiumSize, 0, list.Count()));
        foreach (var (row, view) in m_rows.Skip(PodiumSize).Zip(list))
            DrawRow(view.Object, row);
        AddRows();
    });

    private void DrawPage(JsonTree page)
    {
        DrawHeader(page);
        xWidget<XList>("RankContent2").Clear();
        xWidget<ScrollView>("scroll").ResetPosition();
        AddRows();
    }

    private void DrawHeader(JsonTree page)
    {
        m_rows = page.GetSubJsonTreeList("rank_list");
        for (var i = 0; i < PodiumSize; i++)
        {
            SetActive($"place{i + 1}", i < m_rows.Count);
            if (i < m_rows.Count)
                DrawRow(xSubObject($"place{i + 1}"), m_rows[i]);
        }
        Object.StartCountdown("clock", page.GetInt("s_time") < Now ? page.GetInt("e_time") - Now : 0, null,
            "personal_activity_3");
        SetActive("label_no_cross_war", page.ContainsKey("e_time") && page.GetInt("e_time") <= Now);
        var ownRank = page.GetInt("my_rank");
        SetText("MyRankingNo",
            page.IsEmpty
            ? "" : Text("clan_function_57", ownRank is > 0 and <= PageSize ? $"{ownRank}" : $"{PageSize}+"));
    }

    /// <summary>Adds the remaining rows over several frames, so that a long ranking doesn't delay the screen.</summary>
    private void AddRows()
    {
        var list = xWidget<XList>("RankContent2");
        var batch = m_rows.Skip(PodiumSize + list.Count()).Take(RowsPerFrame).ToList();
        foreach (var row in batch)
            DrawRow(list.AddElement(false)!.Object, row);
        if (batch.Count == RowsPerFrame)
            NextFrameOnce(nameof(AddRows), _ => AddRows());
    }

    private void DrawRow(SceneObject view, JsonTree row)
    {
        var list = Ranking;
        list.Draw(view, row, World.GetHomeKid());
        if (!list.IsOfAlliances && !list.IsOfKingdoms)
            DrawPortrait(view, row);
        Action? visit = list.IsOfKingdoms ? null : Visit;
        view.SetListener(visit);
        view.Need("face").SetListener(visit);

        void Visit()
        {
            if (list.IsOfAlliances)
                UIOthersStrongestUnion.Show(row.GetString("gid"), false, false);
            else if (row.GetString("uid") == Lord.uidk)
                UILordInfo.Show();
            else if (row.ContainsKey("npc_id"))
                ShowMessage("msg_arena_computer");
            else
                UIViewLordInfo.Show(row.GetString("uid"));
        }
    }
}
