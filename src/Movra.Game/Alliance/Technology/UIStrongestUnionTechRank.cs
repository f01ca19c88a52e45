namespace Movra.Game;

/// <summary>
/// Ranks the members by what they have donated today, this week or in total. The rows are updated when members join,
/// leave or change their rank.
/// </summary>
public class UIStrongestUnionTechRank : XUnionUI
{
    private const string AllTime = "3";
    private const int Joined = 1, RankChanged = 2, Left = 3, Dissolved = 4;

    private List<JsonTree> m_rows = [];

    protected override bool IsForMembers => true;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    private XScrollList Lines => xWidget<XScrollList>("RankContent2");

    public static void Show() => Open("StrongestUnionTechRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Tabs.SetTab("1");
        Poll(Refresh);
    }

    [Callable]
    public void UpdateUnionMember(JsonTree data)
    {
        var change = data.GetInt("type");
        var row = FindRow(data.GetString("memberData.uid"));
        if (change == Joined)
            Request();
        if (row is null)
            return;
        if (change == RankChanged && data.GetInt("memberData.status") is not 0 and var status)
        {
            row["gstatus"] = status;
        }
        else if (change is Left or Dissolved && Tabs.currentTab!.Object.Name != AllTime && row.GetInt("num") > 0)
        {
            row["exited"] = 1;
        }
        else if (change is Left or Dissolved)
        {
            foreach (var later in m_rows.Skip(m_rows.IndexOf(row) + 1))
                later["rank"] = later.GetInt("rank") - 1;
            m_rows.Remove(row);
        }
        Lines.Resize(m_rows.Count);
    }

    [Callable]
    public void UpdateUnionTitle(JsonTree data)
    {
        FindRow(data.GetString("uid"))?["title_id"] = data.GetInt("group_title_id");
        Lines.Resize(m_rows.Count);
    }

    public void UpdateUI(JsonTree rankData)
    {
        SetRanking(rankData);
        xWidget<ScrollView>("SubPanel2").ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(Request);
        // Reloads the ranking after each donation, because a donation changes the technologies in the store.
        RedrawOn(Refresh, "groupTech");
        Lines.SetUpdateItemCallback((index, line, isPlaceholder) =>
        {
            if (!isPlaceholder)
                Draw(line, m_rows[index]);
        });
    }

    private void Refresh() => ZubUnionController.ReqDonateRank(Tabs.currentTab!.Object.Name, WhileOpen(SetRanking));

    private void SetRanking(JsonTree rankData)
    {
        m_rows = rankData.GetSubJsonTreeList("rank_list");
        SetText("MyRankingNo", NameValue("island_myRank", rankData.GetInt("my_rank")));
        Lines.Resize(m_rows.Count);
    }

    private JsonTree? FindRow(string uid) => m_rows.Find(row => row.GetString("uid") == uid);

    private void Request() => ZubUnionController.ReqDonateRank(Tabs.currentTab!.Object.Name, WhileOpen(UpdateUI));

    private void Draw(SceneObject line, JsonTree row)
    {
        var uid = row.GetString("uid");
        var title = row.GetInt("title_id");
        var hasLeft = row.GetInt("exited") == 1;
        var name = row.ContainsKey("npc_id") ? Text("Arena_NPC_6") : UnionTexts.Escaped(row, "name");
        SetRank(line, row.GetInt("rank"));
        DrawFace(line, "Icon", row.GetString("head"), row.GetInt("p_head") == 1 ? uid : null);
        line.GetWidget<Picture>("Icon").SetGrey(hasLeft);
        line.SetSprite("icon_title", title == 0 ? "null" : $"union_title_{title}");
        line.SetText("Info1", name);
        line.SetText("Info2", Markup.Escape($"[{Text("clan_rank" + row.GetString("gstatus", "1"))}]"));
        line.SetText("Info3", row.GetInt("num"));
        line.OnTap("Icon", uid == Lord.uidk ? null : () =>
        {
            if (hasLeft)
                ShowMessage(UnionTexts.Format("chat_tips8", name), withIcon: true);
            else
                UIStrongestUnionManager.Show(JsonTree.Create(
                    "uid", uid, "name", row.GetString("name"), "k", row.GetInt("k"), "status", row.GetInt("gstatus"),
                    "remain_position", row.GetInt("remain_position"), "group_title_id", title), null);
        });
    }
}
