namespace Movra.Game;

/// <summary>One ranking: a podium, the rows and the player's own rank.</summary>
[RequiresChild("RankContent2", typeof(XList))]
public class UIRank : SocialScreen
{
    private const int PageSize = 200, Podium = 3, RowsAtOnce = 20;

    private List<JsonTree> m_rows = [];

    private string Code => Args.GetString("subTab") is { Length: > 0 } code ? code : "1";

    private RankList List => RankList.Of(Code);

    public static void Show(string tab, string subTab) => Open("RankUI", "tab", tab, "subTab", subTab);

    protected override void Draw()
    {
        var asked = Code;
        Put("bar/title", Text(List.Name));
        Put("SubTitle3", Text(List.Header));
        DrawPage(JsonTree.Empty);
        Player.GetRankController()!.GetRankView(asked, 1, PageSize, WhileOpen(page =>
        {
            if (asked == Code)
                DrawPage(page);
        }));
    }

    private void DrawPage(JsonTree page)
    {
        m_rows = page.GetSubJsonTreeList("rank_list");
        for (var i = 0; i < Podium; i++)
        {
            Reveal($"place{i + 1}", i < m_rows.Count);
            if (i < m_rows.Count)
                DrawRow(xSubObject($"place{i + 1}")!, m_rows[i]);
        }
        Part<XList>("RankContent2").Clear();
        Part<ScrollView>("scroll").ResetPosition();
        AddRows();
        var own = page.GetInt("my_rank");
        Put("MyRankingNo", page.IsEmpty ? "" : Text("clan_function_57", own is > 0 and <= PageSize ? $"{own}" : $"{PageSize}+"));
    }

    /// <summary>A few rows a frame, so that the first ones show at once.</summary>
    private void AddRows()
    {
        var list = Part<XList>("RankContent2");
        var rest = m_rows.Skip(Podium + list.Count()).Take(RowsAtOnce).ToList();
        foreach (var row in rest)
            DrawRow(list.AddElement(false)!.Object, row);
        if (rest.Count == RowsAtOnce)
            NextFrameOnce(nameof(AddRows), _ => AddRows());
    }

    private void DrawRow(SceneObject view, JsonTree row)
    {
        var (list, kingdom) = (List, row.GetInt("kid"));
        view.SetRankNo(row.GetInt("rank"), row.GetInt("rank"));
        view.Reveal("face", !list.IsOfAlliances);
        view.Reveal("crest", list.IsOfAlliances);
        if (list.IsOfAlliances)
            view.GetWidget<Sprite>("crest").SetSpriteName(row.GetString("g_img"));
        else
            DrawFace(view, row);
        view.Write("who", (kingdom == Lord.k ? "" : $"#{kingdom} ") + list.NameOf(row));
        view.Write("Info2", list.IsOfAlliances ? Text("clan_function_2", UnionTexts.Typed(row, "cu_name"))
            : row.GetString("gName") == "" ? "" : Text("teleport_function_38", UnionTexts.Typed(row, "gName")));
        view.Write("Info3", list.ValueOf(row));
        view.SetListener(Visit);
        view.FindDeep("face").SetListener(Visit);

        void Visit()
        {
            if (list.IsOfAlliances)
                UIOthersStrongestUnion.Show(row.GetString("gid"), false, false);
            else if (row.GetString("uid") == Lord.uidk)
                UILordInfo.Show();
            else if (row.ContainsKey("npc_id"))
                Tell("msg_arena_computer");
            else
                UIViewLordInfo.Show(row.GetString("uid"));
        }
    }
}
