/*
 * Keeps the ranking of the selected tab in m_entries, where the position of an entry is also the
 * index of its line. The server's list replaces the entries when a tab is selected, at each poll
 * and after donations. Between these replies, events about members and titles change single
 * entries in place. Resize follows each change, even if the count is the same, so that the lines
 * are drawn from the new values.
 */
namespace Movra.Game;

/// <summary>
/// Ranks the members by what they have donated today, this week or in total. The list is updated when members join,
/// leave or get another rank or title in the alliance.
/// </summary>
public class UIStrongestUnionTechRank : XUnionUI
{
    private const string AllTime = "3";
    private const int Joined = 1, RankChanged = 2, Left = 3, Dissolved = 4;

    private List<JsonTree> m_entries = [];

    protected override bool IsForMembers => true;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    private XScrollList RankList => xWidget<XScrollList>("RankContent2");

    public static void Show() => Open("StrongestUnionTechRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Tabs.SetTab("1");
        // Selecting the tab has already requested the ranking from the top; polling then keeps it
        // current without moving the scroll position.
        Poll(Refresh);
    }

    [Callable]
    public void UpdateUnionMember(JsonTree data)
    {
        var change = data.GetInt("type");
        var entry = FindEntry(data.GetString("memberData.uid"));
        // A new member usually has no entry yet, so the list is requested again and the method
        // ends at the check below.
        if (change == Joined)
            ReloadFromTop();
        if (entry is null)
            return;
        // A status of 0 is treated as missing, and the entry keeps its old rank in the alliance.
        if (change == RankChanged && data.GetInt("memberData.status") is not 0 and var status)
        {
            entry["gstatus"] = status;
        }
        else if (change is Left or Dissolved && Tabs.currentTab!.Object.Name != AllTime && entry.GetInt("num") > 0)
        {
            // Someone who has donated today or this week keeps the place in the ranking and is
            // only drawn in grey. In the total ranking, or without donations, the entry is removed
            // instead.
            entry["exited"] = 1;
        }
        else if (change is Left or Dissolved)
        {
            // Closes the gap in the ranks: if the second of four leaves, ranks 3 and 4 become 2
            // and 3. The entry must still be in the list here, because its index marks where to
            // start.
            foreach (var laterEntry in m_entries.Skip(m_entries.IndexOf(entry) + 1))
                laterEntry["rank"] = laterEntry.GetInt("rank") - 1;
            m_entries.Remove(entry);
        }
        RankList.Resize(m_entries.Count);
    }

    [Callable]
    public void UpdateUnionTitle(JsonTree data)
    {
        FindEntry(data.GetString("uid"))?["title_id"] = data.GetInt("group_title_id");
        RankList.Resize(m_entries.Count);
    }

    public void UpdateUI(JsonTree rankData)
    {
        SetRanking(rankData);
        xWidget<ScrollView>("SubPanel2").ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(ReloadFromTop);
        // Reloads the ranking when the alliance's technologies change, as they do after each donation.
        RedrawOn(Refresh, "groupTech");
        RankList.SetUpdateItemCallback((index, line, isPlaceholder) =>
        {
            // A placeholder has no entry behind it, so its index must not be used.
            if (!isPlaceholder)
                Draw(line, m_entries[index]);
        });
    }

    /// <summary>
    /// Replaces the entries but leaves the scroll position alone, unlike ReloadFromTop, as it also
    /// runs while the player is reading.
    /// </summary>
    private void Refresh() => ZubUnionController.ReqDonateRank(Tabs.currentTab!.Object.Name, WhileOpen(SetRanking));

    private void SetRanking(JsonTree rankData)
    {
        m_entries = rankData.GetSubJsonTreeList("rank_list");
        SetText("MyRankingNo", NameValue("island_myRank", rankData.GetInt("my_rank")));
        RankList.Resize(m_entries.Count);
    }

    private JsonTree? FindEntry(string uid) => m_entries.Find(entry => entry.GetString("uid") == uid);

    private void ReloadFromTop() => ZubUnionController.ReqDonateRank(Tabs.currentTab!.Object.Name, WhileOpen(UpdateUI));

    private void Draw(SceneObject line, JsonTree entry)
    {
        var uid = entry.GetString("uid");
        var title = entry.GetInt("title_id");
        var hasLeft = entry.GetInt("exited") == 1;
        var name = entry.ContainsKey("npc_id") ? Text("Arena_NPC_6") : UnionTexts.Escaped(entry, "name");
        SetRank(line, entry.GetInt("rank"));
        DrawPortrait(line, "Icon", entry.GetString("head"), entry.GetInt("p_head") == 1 ? uid : null);
        line.GetWidget<Picture>("Icon").SetGrey(hasLeft);
        line.SetSprite("icon_title", title == 0 ? "null" : $"union_title_{title}");
        line.SetText("Info1", name);
        // The square brackets are meant to be seen, so they are escaped to keep the label from
        // reading them as markup.
        line.SetText("Info2", Markup.Escape($"[{Text("clan_rank" + entry.GetString("gstatus", "1"))}]"));
        line.SetText("Info3", entry.GetInt("num"));
        // The player's own line does nothing when tapped. For a former member a message appears,
        // since there is no membership left to manage.
        line.OnTap("Icon", uid == Lord.uidk ? null : () =>
        {
            if (hasLeft)
                ShowMessage(UnionTexts.Format("chat_tips8", name), withIcon: true);
            else
                UIStrongestUnionManager.Show(JsonTree.Create(
                    "uid", uid, "name", entry.GetString("name"), "head", entry.GetString("head"),
                    "p_head", entry.GetInt("p_head"), "k", entry.GetInt("k"),
                    "status", entry.GetInt("gstatus"),
                    "remain_position", entry.GetInt("remain_position"), "group_title_id", title), null);
        });
    }
}
