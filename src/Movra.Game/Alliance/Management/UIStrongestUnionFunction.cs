namespace Movra.Game;

/// <summary>The management menu of the alliance, with the entries that the player's rank allows.</summary>
[RequiresChild("xlist")]
public class UIStrongestUnionFunction : XUnionFunctionUI
{
    public const string Screen = "StrongestUnionFunctionUI";

    /// <summary>
    /// The menu's entries. The row of an entry in "kelda_clan_power_show" lists the ranks that can see it.
    /// </summary>
    private static readonly (string Row, string Entry)[] s_permissions =
    [
        ("4", "EditorUnionNoticeBtn"), ("5", "EditorUnionDeclarationBtn"), ("17", "UnionRequestBtn"),
        ("6", "SelectLanguageBtn"), ("14", "ChangeNationalFlag"), ("7", "ChangeUnionNameBtn"),
        ("8", "ChangeUnionEasyNameBtn"), ("9", "ChangeUnionBadgeBtn"),
        ("15", "SetUnionMergeBtn"), ("16", "ChangeUnionKingdomBtn"), ("11", "ChangeUnionLeaderBtn"),
        ("12", "DissolveUnionBtn"), ("13", "QuitUnionBtn"),
    ];

    public static void Show(string leaderName, string s_id, string status, JsonTree groupData) =>
        Open(Screen, "leaderName", leaderName, "s_id", s_id, "status", status, "groupData", groupData);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateEntries();
    }

    private void UpdateEntries()
    {
        foreach (var (row, entry) in s_permissions)
            SetActive(entry,
                ConfigManager.GetConfig("kelda_clan_power_show", row)?.GetString("need_g_lv")
                    .Contains($"{Union.status}")
                    ?? true);
        if (World.GetHomeKid() == Store.GetInt("group.s_id"))
            SetActive("ChangeUnionKingdomBtn", false);
        SetActive("UnionTechRankBtn", Store.GetInt("actAuthority.group_tech") != 0);
        SetActive("UnionImpeachBtn", Union.IsShowImpeachBtn());
        // Hides the list of rights from officers, because their menu has more entries.
        SetActive("rights", Union.status < UnionRank.R4);
        UIUnionRights.FillRights(xWidget<XList>("Content"));
        UpdateRed();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen("update_union_mail_num", UpdateRed);
        ReloadOnMemberChange(UpdateEntries);
        foreach (var (name, action) in ScreenActions)
            OnTap(name, action);
        OnTap("UnionRequestBtn", UIStrongestUnionRequest.ShowToOfficers);
        OnTap("ChangeNationalFlag",
            static () => UIStrongestUnionNationalFlag.Show(UIStrongestUnionNationalFlag.UnionFlag));
        OnTap("UnionTechRankBtn", UIStrongestUnionTechRank.Show);
        OnTap("UnionImpeachBtn", UIImpeach.ShowUI);
        OnTap("SetUnionMergeBtn", AllowMergers);
        OnTap("ChangeUnionKingdomBtn", ChangeKingdom);
        OnTap("QuitUnionBtn", Quit);
    }

    private static void AllowMergers() => UIMessageNotice.Show(
        "mail_content_combine_04", "", showKnowSelect: true, btnList: ["word_ok"], title: "mail_title_combine_03",
        unlockBtnList: [0], cb: static _ => Union.SetUnionMergeState(1, null));

    /// <summary>
    /// Asks the player to confirm that he leaves the alliance. An officer with a title can have his seat reserved.
    /// </summary>
    private static void Quit()
    {
        if (IsInCrossServerEvent)
            ShowMessage("msg_unable_exit_clan");
        else if (Union.group_title_id < 1 || Union.status != UnionRank.R4)
            UIStrongestUnionDissolve.Show(UIStrongestUnionDissolve.Exit, "");
        else
            UIMessageNotice.Show(
                "guild_tips22", "garde_post_01", showMsgSelect: true, showKnowSelect: true, btnList: ["word_ok"],
                unlockBtnList: [0], cb: static answer =>
                    Union.QuitUnion(static _ => ShowMessage("guild_tips16", withIcon: true),
                        answer.GetBool("msgSelected") ? 1 : 0));
    }

    private void ChangeKingdom()
    {
        var leaderKingdom = World.GetHomeKid();
        UIMgr.instance.ShowMessageBox(
            UnionTexts.Format("Maincity_327", leaderKingdom), MessageBoxMode.CUSTOM_CLOSE, ["word_cancel", "word_ok"],
            ["btn_lanse", "btn_lvse"], static answer =>
            {
                if (answer.GetInt("btnIndex") == 2)
                    Union.ChangeUnionNation(static () =>
                    {
                        ShowMessage("clan_power16_success", withIcon: true);
                        Close(Screen, UIStrongestUnion.Screen);
                    });
            }, "word_prompt");
    }

    private void UpdateRed() =>
        xSubObject("UnionRequestBtn").SetGuideCount(Mail.GetMailRedNumByType(UnionRedPoint.Join));
}
