/*
 * Show fetches the alliance record and opens the screen with it. OnShow stores the leader's state,
 * then ShowUnion keeps the record in the field data and redraws everything from it. Later redraws
 * come from the store keys and events bound in OnStart, from the poll, and from calls to
 * UpdataMessageInfo. The tap handlers read data when they run, so they work with the latest
 * record.
 */
namespace Movra.Game;

/// <summary>The main screen of the player's alliance: its notice, and buttons that open its features.</summary>
[RequiresChild("Declaration", typeof(Label))]
[RequiresChild("SubPanel", typeof(ScrollView))]
public partial class UIStrongestUnion : XUnionUI
{
    public const string Screen = "StrongestUnionUI";
    public const string GOTO_CAMP_GUIDEID = "MG54";

    private JsonTree data = [];
    private bool canReplaceLeader;
    private int leaderDaysAway;

    protected override bool IsForMembers => true;

    private static int replace_cost => Rules.GetInt("replace_cost");

    private SkinStrongestUnionUI Skin => (SkinStrongestUnionUI)mSkin!;

    private string gid => data.GetString("gid");

    /// <summary>Opens the screen. A player without an alliance gets the screen for joining one instead.</summary>
    public static void Show(string tab = "UnionTab") => Union.GetMyUnionInfo(reply =>
    {
        if (reply.GetInt("isMember") == 0)
        {
            UIStrongestUnionJoin.Show(false);
            return;
        }
        // The mail counts must be set before the screen opens, because its first drawing already
        // shows them as badges.
        Mail.SetTipNumDic(reply.GetSubJsonTree("tipNum") ?? JsonTree.Empty);
        Open(Screen, "tab", tab, "data", reply.GetSubJsonTree("group"), "status", reply.GetString("status"),
            "leader_manager", reply.GetInt("leader_manager"), "leader_offline", reply.GetInt("leader_offline"));
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Must come before ShowUnion, which draws the leader's state through UpdateUIInfo.
        UpdateLeader(e.ps);
        // ShowUnion has already closed the screen in this case, so neither the guide nor the poll
        // may start.
        if (!ShowUnion(e.ps.GetSubJsonTree("data")))
            return;
        Skin.SubPanel.ResetPosition();
        if (!Union.isMoveCastle)
            GlobalManager.instance.guideMgr.TriggerGuide("EnterView", "view_union");
        if (Store.GetBool("group.impeach_tip") && Union.IsShowImpeachVoteRedPoint())
        {
            // Clearing the flag makes the notice appear only once. No event is fired, as nothing
            // on the screen has to be redrawn for it.
            Store.SetBool("group.impeach_tip", false, fireEvent: false);
            ShowRules("clan_notice_1");
        }
        RequestProgress();
        // The empty record makes UpdataMessageInfo ask the server. Tech, growth tasks and
        // buildings have requests of their own, so they are renewed separately.
        Poll(() =>
        {
            UpdataMessageInfo([]);
            RequestProgress();
        });
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("ImmigrationUI", "UpdateUI");
    }

    /// <param name="record">The alliance's record. If it is empty, it is requested from the server.</param>
    [Callable]
    public void UpdataMessageInfo(JsonTree record)
    {
        // Only this path renews the leader's state, which lies beside the "group" record in the
        // reply and not within it. A reply without "group" reaches ShowUnion as null and closes
        // the screen.
        if (record.IsEmpty)
            Union.GetMyUnionInfo(reply =>
            {
                Mail.SetTipNumDic(reply.GetSubJsonTree("tipNum") ?? JsonTree.Empty);
                UpdateLeader(reply);
                ShowUnion(reply.GetSubJsonTree("group"));
            });
        else
            ShowUnion(record);
    }

    [Callable]
    public void UpdateUIInfo()
    {
        SetHeader(data);
        // Exactly one of the two panels is visible: the offer to replace the leader takes the
        // place of the notice.
        SetActive("DeclarationInfo", !canReplaceLeader);
        SetActive("LeaderReplaceInfo", canReplaceLeader);
        SetNotice("Declaration", UnionTexts.Escaped(data, "inner_message"));
        SetActive("NoticeBtn", Union.IsR4R5);
        SetActive("BtnCampPos", WeakGuideManager.CheckFstJoinUnion());
        SetText("ReplaceDes", UnionTexts.Format("remplace_chef", UnionTexts.Escaped(data, "cu_name"), leaderDaysAway));
        SetText("DiamondNum", replace_cost);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Must precede BindFeatureButtons and the handlers below, which reach their widgets
        // through Skin.
        InitSkin<SkinStrongestUnionUI>();
        RedrawOn(UpdateUIInfo, "group");
        RedrawOn(UpdateFeatureButtons, "impeachView");
        Listen("update_union_mail_num", UpdateFeatureButtons);
        Listen("update_rally_num", UpdateFeatureButtons);
        ReloadOnMemberChange(() => UpdataMessageInfo([]));
        RedrawOnBuildingChange(() =>
        {
            // Without a callback no loading sign appears. The reply changes "groupGrowthTaskView"
            // in the store, and the listener for that key redraws the badges; the building badge
            // needs the direct call.
            Union.UnionGrowthTaskView(null);
            UpdateBuildingRed();
        });
        OnTap("btn_member", () => UIStrongestUnionMember.Show(UIStrongestUnionMember.Manage, gid));
        OnTap("btn_help", UIStrongestUnionHelpFunction.Show);
        OnTap("btn_gift", UIStrongestUnionGift.Show);
        OnTap("btn_msg", static () =>
        {
            if (Union.status > UnionRank.R2)
                WriteMailToAll();
            else
                ShowMessage("send_only_R2");
        });
        OnTap("btn_setting", () =>
            UIStrongestUnionFunction.Show(data.GetString("cu_name"), data.GetString("s_id"), $"{Union.status}", data));
        OnTap("SearchBtn", UIStrongestUnionEditorLocationInfo.Show);
        OnTap("NoticeBtn", static () => UIStrongestUnionEditorNotice.Show("inner"));
        OnTap("RefreshBtn", () => ToggleTranslation(Skin.Declaration, data.GetString("inner_message")));
        OnTap("BtnCampPos", GoToCamp);
        // The leader is replaced only from the callback of UseDiamond, which receives the price
        // first. The screen closes after the reply, since the leader that it shows is no longer
        // current.
        OnTap("ReplaceBtn", () => Player.Need<ZubShopController>().UseDiamond(
            replace_cost, () => Union.LeaderManager((_, _) => CloseUI()), null,
            ZubShopController.EUseDiamondTipFlag.UNION_REPLACE_COST,
            show_stored_value: true, show_message_box: true));
        BindFeatureButtons();
    }

    /// <summary>Stores how long the leader has been away, and whether he can be replaced.</summary>
    private void UpdateLeader(JsonTree reply) =>
        (canReplaceLeader, leaderDaysAway) = (reply.GetInt("leader_manager") == 1, reply.GetInt("leader_offline"));

    /// <summary>Shows the given record. Without a record, closes the screen and returns false.</summary>
    private bool ShowUnion(JsonTree? record)
    {
        // Null means that there is no alliance record to show. An empty record is not treated this
        // way.
        if (record is null)
        {
            CloseUI();
            return false;
        }
        // Must be assigned before the redraws below, which read the field and not the parameter.
        data = record;
        World.SendMsgMassGroupReq();
        UpdateUIInfo();
        UpdateFeatureButtons();
        return true;
    }

    /// <summary>
    /// Requests the data that the badges count, because the server doesn't announce all progress that other members
    /// make.
    /// </summary>
    private void RequestProgress()
    {
        // The event is wanted here, because the listener for "groupTech" redraws the badge.
        if (Store.GetInt("actAuthority.group_tech") != 0)
            Union.ReqTechView(null, fireEvent: true);
        Union.UnionGrowthTaskView(null);
        // The building button is hidden on the old map, so its data isn't needed there. No loading
        // sign is shown, as this also runs on every poll.
        if (GlobalManager.IS_NEW_MAP)
            Union.RequestUnionBuildingData(_ => UpdateBuildingRed(), showLoading: false);
    }

    private void GoToCamp()
    {
        // The guide runs only if the record's cKid equals the player's own k; otherwise a message
        // appears.
        if (data.GetInt("cKid") == Lord.k)
            WeakGuideManager.excuteGuide(WeakGuideManager.GetGuideByID(GOTO_CAMP_GUIDEID));
        else
            ShowMessage("Maincity_288");
    }
}
