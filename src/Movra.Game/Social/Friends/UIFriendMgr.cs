namespace Movra.Game;

/// <summary>The search for friends, the applications and the blacklist.</summary>
public class UIFriendMgr : FriendScreen
{
    public const string s_ADD_FIREND = "AddFirend", s_APPLY_FIREND = "ApplyFirend", s_BLACK_LIST = "BlackList";

    private UIToggleEx Tabs => Part<UIToggleEx>("Toggle");

    private TextInput Input => Part<TextInput>("Input");

    public static void Show(string tab_name) => Open("FriendMgrUI", "tab_name", tab_name);

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(DrawTab);
        OnTap("FindBtn", Search);
        Input.Submitted = _ => Search();
        OnTap("DetailBtn", UIBlackList.ShowRules);
        OnTap("AgreeAllBtn", static () => Friends.AgreeAllApply(null, true));
        OnTap("RefuseAllBtn", static () => Friends.IgnoreAllApply(static _ => Tell("msg_addFriend_tips6")));
        RedrawOn(DrawTab, "friendList", "BlackList");
    }

    protected override void Draw()
    {
        Input.Text = "";
        Part<XList>("AddList").Clear();
        Reveal("search_tip", true);
        Tabs.SetTab(Args.GetString("tab_name") is { Length: > 0 } tab ? tab : s_ADD_FIREND, false);
        DrawTab();
    }

    private void DrawTab()
    {
        var shown = Tabs.currentTab?.Name;
        foreach (var tab in (string[])[s_ADD_FIREND, s_APPLY_FIREND, s_BLACK_LIST])
            Reveal(tab + "Page", tab == shown);
        Put("firendCount", $"{Text("word_FriendNum")} {Friends.FriendCount}/{Friends.MaxFriendCount}");
        Reveal("nobody", Lord.BlackList.Count == 0);
        if (shown == s_APPLY_FIREND)
            DrawApplications();
        else if (shown == s_BLACK_LIST)
            List("BlackXList").Refill(Lord.BlackList, (row, lord) =>
            {
                DrawLord(row, lord);
                row.Need("removeBlackBtn").SetListener(() => Lord.DelBlackList(lord.GetString("uid"), null, true));
            });
        xSubObject(s_APPLY_FIREND).Reveal("point", Points.IsNeedHandle(FriendController.EVENT_Friend_ApplyList));
    }

    private void Search() => Friends.SearchFriend(Input.Text.Trim(), WhileOpen(reply =>
    {
        var found =
            reply.GetSubJsonTreeList("result").Where(static lord => Friends.GetFriendBtnState(lord.GetString("uidk")) >= 2).ToList();
        if (found.Count == 0)
            Tell("friend_nobody_found");
        Reveal("search_tip", found.Count == 0);
        List("AddList").Refill(found, DrawFound);
        Part<ScrollView>("AddSubPanel").ResetPosition();
    }), true);

    private void DrawFound(SceneObject row, JsonTree lord)
    {
        DrawLord(row, lord);
        var button = row.GetWidget<Button>("CommitBtn");
        ShowApplied(lord.GetInt("isApply") == 1);
        button.SetListener(() => Friends.FriendApply(lord.GetString("uidk"), WhileOpen(_ => ShowApplied(true)), true));

        void ShowApplied(bool hasApplied)
        {
            button.SetUsable(!hasApplied);
            button.SetTextKey(hasApplied ? "word_applied" : "word_apply");
        }
    }

    private void DrawApplications()
    {
        Friends.s_IsSeeApplyList = true;
        var applications = Friends.FriendApplyList;
        List("ApplyList").Refill(applications, (row, lord) =>
        {
            DrawLord(row, lord);
            row.Need("AgreeBtn").SetListener(() => Friends.AgreeApply(lord.GetString("uidk"), static _ => Tell("msg_addFriend_tips4")));
            row.Need("RefusedBtn").SetListener(() =>
                Friends.IgnoreApply(lord.GetString("uidk"), static _ => Tell("msg_addFriend_tips3")));
        });
        Reveal("null_apply_tip", applications.Count == 0);
        xButton("AgreeAllBtn").SetUsable(applications.Count > 0);
        xButton("RefuseAllBtn").SetUsable(applications.Count > 0);
    }
}
