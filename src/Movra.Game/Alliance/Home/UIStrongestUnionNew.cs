/*
 * Draws the main screen of the player's own alliance. Show requests the alliance's record and
 * passes it with a tab's name to the screen as event parameters; OnShow hands both to ShowUnion,
 * which stores the record in data and then draws the header, the tab and the counts. The button
 * handlers set up in OnStart read data when they are tapped, so they work with the record stored
 * last.
 */
namespace Movra.Game;

/// <summary>A version of the alliance's main screen with three tabs: the alliance itself, war and help.</summary>
public class UIStrongestUnionNew : XUnionUI
{
    /// <summary>
    /// Replaced as a whole by ShowUnion, never filled in place here. That is why BindHelpButtons is
    /// given a function that returns it: a reference passed once in OnStart would keep pointing to
    /// the empty first tree.
    /// </summary>
    private JsonTree data = [];

    protected override bool IsForMembers => true;

    private string gid => data.GetString("gid");

    private UIToggleEx unionToggle => xWidget<UIToggleEx>("UnionToggle");

    public static void Show(string tab) => Union.GetMyUnionInfo(reply =>
    {
        // The counts go to Mail before Open, because the screen reads its counts from Mail while
        // it is being shown. A reply without tipNum passes an empty tree, not null.
        Mail.SetTipNumDic(reply.GetSubJsonTree("tipNum") ?? JsonTree.Empty);
        Open("StrongestUnionNewUI", "tab", tab, "data", reply.GetSubJsonTree("group"));
    });

    public static void Show2() => Show("UnionTab");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ShowUnion(e.ps.GetSubJsonTree("data"), e.ps.GetString("tab"));
    }

    /// <summary>
    /// Redraws with a new record but stays on the current tab. The tab's name is read when the
    /// reply arrives, so a switch made while waiting is kept.
    /// </summary>
    [Callable]
    public void UpdataMessageInfo() =>
        Union.GetMyUnionInfo(reply => ShowUnion(reply.GetSubJsonTree("group"), unionToggle.currentTab!.Name));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateHeader, "group");
        Listen("update_union_mail_num", UpdateRed);
        Listen("update_rally_num", UpdateRed);
        unionToggle.SetListener(OnTab);
        OnTap("UnionForeignMessageBtn", () => UIStrongestUnionDiplomaticMessage.Show(gid));
        OnTap("UnionMemberBtn", () => UIStrongestUnionMember.Show(UIStrongestUnionMember.Manage, gid));
        OnTap("UnionRequestBtn", UIStrongestUnionRequest.ShowToOfficers);
        OnTap("UnionGiftBtn", UIStrongestUnionGift.Show);
        OnTap("SearchBtn", UIStrongestUnionEditorLocationInfo.Show);
        OnTap("NoticeBtn", static () => UIStrongestUnionEditorNotice.Show("inner"));
        OnTap("RefreshBtn", () => ToggleTranslation(xLabel("Declaration"), data.GetString("inner_message")));
        OnTap("UnionStoreBtn", UIStrongestUnionStore.Show);
        OnTap("UnionInsideMessageBtn", WriteMailToAll);
        OnTap("UnionPowerRankBtn", () => UIStrongestUnionPowerRank.Show(UnionTexts.FormatTaggedName(data), gid));
        OnTap("UnionFunctionBtn",
            () => UIStrongestUnionFunctionNew.Show(data.GetString("cu_name"), data.GetString("s_id")));
        UIStrongestUnionHelpFunction.BindHelpButtons(Object, () => data);
    }

    private void ShowUnion(JsonTree? record, string tab)
    {
        if (record is null)
        {
            CloseUI();
            return;
        }
        // Must come before UpdateHeader, which reads the field and not the parameter.
        data = record;
        UpdateHeader();
        unionToggle.SetTab(tab);
        UpdateRed();
    }

    private void UpdateHeader()
    {
        SetHeader(data, "S");
        SetActive("SearchBtn", false);
        // Only the lord whose id the record holds as cuid gets the button for editing the notice.
        SetActive("NoticeBtn", data.GetString("cuid") == Lord.uidk);
        SetNotice("Declaration", UnionTexts.Escaped(data, "inner_message"));
    }

    private void OnTab()
    {
        var tab = unionToggle.currentTab?.Name;
        xLabel("title").SetTextKey(
            tab switch { "UnionWarTab" => "word_gWars", "UnionHelpTab" => "word_gHelp", _ => "word_UNION" });
        // Each call for the war tab selects Atk again, whichever inner tab was open before. The
        // listener is attached before the tab is set.
        if (tab == "UnionWarTab")
            xWidget<UIToggleEx>("WarToggle").SetListener(World.SendMsgMassGroupReq).SetTab("Atk");
    }

    /// <summary>
    /// Recomputes all the badges, so the mail and the rally event can share it. With 2 messages, 1
    /// gift and 3 applications, UnionTab shows 6 and the three buttons show 2, 1 and 3.
    /// </summary>
    private void UpdateRed()
    {
        var (messages, gifts, joins, helps) =
            (GetCount(UnionRedPoint.Message), GetCount(UnionRedPoint.Gift), GetCount(UnionRedPoint.Join),
                GetCount(UnionRedPoint.Help));
        var (attacks, defences) = (World.rallyList.Count, World.beRallyList.Count);
        (string Name, int Count)[] badges =
        [
            ("UnionTab", messages + gifts + joins), ("UnionWarTab", attacks + defences), ("UnionHelpTab", helps),
            ("UnionForeignMessageBtn", messages), ("UnionGiftBtn", gifts), ("UnionRequestBtn", joins),
            ("Atk", attacks), ("Defense", defences), ("SpeedHelp", helps),
        ];
        foreach (var (name, count) in badges)
            xSubObject(name).SetGuideCount(count);

        static int GetCount(int kind) => Mail.GetMailRedNumByType(kind);
    }
}
