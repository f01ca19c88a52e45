namespace Movra.Game;

/// <summary>Searches for friends, and lists friend requests and blocked players.</summary>
public class UIFriendMgr : FriendScreen
{
    public const string s_ADD_FIREND = "AddFirend", s_APPLY_FIREND = "ApplyFirend", s_BLACK_LIST = "BlackList";

    private const int RequestSentState = 2;

    private List<JsonTree> m_searchResults = [];

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    private TextInput Input => xWidget<TextInput>("Input");

    public static void Show(string tab_name) => Open("FriendMgrUI", "tab_name", tab_name);

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(DrawTab);
        OnTap("FindBtn", Search);
        Input.Submitted = _ => Search();
        OnTap("DetailBtn", UIBlackList.ShowRules);
        OnTap("AgreeAllBtn", static () => Friends.AgreeAllApply(null, true));
        OnTap("RefuseAllBtn", static () => Friends.IgnoreAllApply(static _ => ShowMessage("msg_addFriend_tips6")));
        RedrawOn(DrawTab, "friendList", "BlackList");
    }

    protected override void Draw()
    {
        Input.Text = "";
        m_searchResults = [];
        SetActive("search_tip", true);
        Tabs.SetTab(Args.GetString("tab_name") is { Length: > 0 } tab ? tab : s_ADD_FIREND, false);
        DrawTab();
    }

    private void DrawTab()
    {
        var shownTab = Tabs.currentTab?.Name;
        foreach (var tab in (string[])[s_ADD_FIREND, s_APPLY_FIREND, s_BLACK_LIST])
            SetActive(tab + "Page", tab == shownTab);
        SetText("firendCount", $"{Text("word_FriendNum")} {Friends.FriendCount}/{Friends.MaxFriendCount}");
        SetActive("nobody", Lord.BlackList.Count == 0);
        if (shownTab == s_ADD_FIREND)
            DrawSearchResults();
        else if (shownTab == s_APPLY_FIREND)
            DrawApplications();
        else if (shownTab == s_BLACK_LIST)
            List("BlackXList").Refill(Lord.BlackList, (row, lord) =>
            {
                DrawLord(row, lord);
                row.Need("removeBlackBtn").SetListener(() => Lord.DelBlackList(lord.GetString("uid"), null, true));
            });
        xSubObject(s_APPLY_FIREND).SetActive("point", RedPoints.IsNeedHandle(FriendController.EVENT_Friend_ApplyList));
    }

    private void Search() => Friends.SearchFriend(Input.Text.Trim(), WhileOpen(reply =>
    {
        m_searchResults = reply.GetSubJsonTreeList("result");
        DrawSearchResults();
        if (List("AddList").count == 0)
            ShowMessage("friend_nobody_found");
        SetActive("search_tip", List("AddList").count == 0);
        xWidget<ScrollView>("AddSubPanel").ResetPosition();
    }), true);

    /// <summary>Lists the found players who can be asked to become friends, or have been asked already.</summary>
    private void DrawSearchResults() => List("AddList").Refill(
        m_searchResults.FindAll(static lord => Friends.GetFriendBtnState(lord.GetString("uidk")) >= RequestSentState),
        (row, lord) =>
        {
            DrawLord(row, lord);
            var button = row.GetWidget<Button>("CommitBtn");
            var hasApplied = Friends.GetFriendBtnState(lord.GetString("uidk")) == RequestSentState;
            button.SetEnabled(!hasApplied);
            button.SetTextKey(hasApplied ? "word_applied" : "word_apply");
            button.SetListener(() => Friends.FriendApply(lord.GetString("uidk"), null, true));
        });

    private void DrawApplications()
    {
        Friends.s_IsSeeApplyList = true;
        var applications = Friends.FriendApplyList;
        List("ApplyList").Refill(applications, (row, lord) =>
        {
            DrawLord(row, lord);
            row.Need("AgreeBtn")
                .SetListener(() =>
                    Friends.AgreeApply(lord.GetString("uidk"), static _ => ShowMessage("msg_addFriend_tips4")));
            row.Need("RefusedBtn").SetListener(() =>
                Friends.IgnoreApply(lord.GetString("uidk"), static _ => ShowMessage("msg_addFriend_tips3")));
        });
        SetActive("null_apply_tip", applications.Count == 0);
        xButton("AgreeAllBtn").SetEnabled(applications.Count > 0);
        xButton("RefuseAllBtn").SetEnabled(applications.Count > 0);
    }
}
