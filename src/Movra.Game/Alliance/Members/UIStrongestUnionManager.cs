namespace Movra.Game;

/// <summary>Shows what the player can do with another member of the alliance.</summary>
public class UIStrongestUnionManager : XUnionUI
{
    private const int KingTitleId = 1;

    private JsonTree playerCfg = [];
    private StdCallbackFunc? OnKickOutCb;

    protected override bool IsForMembers => true;

    private string uidk => playerCfg.GetString("uid");

    private string playerName => playerCfg.GetString("name");

    private int Rank => playerCfg.GetInt("status");

    public static void Show(JsonTree cfg, StdCallbackFunc? OnKickOutMemberCB) =>
        Open("StrongestUnionManagerUI", "cfg", cfg, "cb", OnKickOutMemberCB);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (playerCfg, OnKickOutCb) = (e.ps.GetSubJsonTree("cfg") ?? [], e.ps.GetObject("cb") as StdCallbackFunc);
        SetText("PlayerName", Markup.Escape(playerName));
        DrawPortrait(Object, "head", playerCfg.GetString("head"), playerCfg.GetInt("p_head") == 1 ? uidk : null);
        UpdateMemberData();
    }

    protected override void OnStart()
    {
        base.OnStart();
        CloseIfMemberLeaves(() => uidk);
        RedrawOn(UpdateMemberData, "lord.titleId");
        ReloadOnMemberChange(UpdateMemberData);
        Player.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_GROUP_MEMBERS_SYNC, this, UpdateStatus);
        OnTap("OtherInfoBtn", () => ShowLord(uidk));
        OnTap("SendLetterBtn", () => WriteMailTo(playerName, uidk));
        OnTap("AdjustPostBtn", () =>
        {
            if (Rank < Union.status)
                UIUnionMemberAdjust.Show(playerCfg);
            else
                ShowMessage("msg_code_208");
        });
        OnTap("KickOutUnionBtn", () => Union.DoKick(
            uidk, Rank, playerCfg.GetInt("remain_position"), playerCfg.GetInt("group_title_id"),
            OnKickOutCb + CloseUI));
        OnTap("ConferringBtn", () => OpenAsKing(UIKingdomTitle.Show));
        OnTap("RewardBtn", () => OpenAsKing(UIKingdomReward.Show));
        OnTap("OfficialTitles", () =>
        {
            UIStrongestUnionOfficalTitles.Show(uidk, playerName);
            CloseUI();
        });
    }

    private void UpdateMemberData()
    {
        var (isMember, isKing) =
            (playerCfg.GetInt("remain_position") == 0, Store.GetInt("lord.titleId") == KingTitleId);
        xWidget<Sprite>("GradeIcon").SetSpriteName(ZubUnionController.GetUnionDutyIcon(Rank));
        SetActive("ConferringBtn", isKing);
        SetActive("RewardBtn", isKing);
        SetActive("OfficialTitles", Rank == UnionRank.R4 && Union.IsLeader && isMember);
        SetActive("AdjustPostBtn", isMember);
    }

    // Updates the member's rank when the server reports a change.
    private void UpdateStatus(XEvent e)
    {
        if (e.ps.GetString("memberData.uid") != uidk)
            return;
        playerCfg.SetInt("status", e.ps.GetInt("memberData.status"));
        UpdateMemberData();
    }

    private void OpenAsKing(Action<int, bool, string> show)
    {
        if (playerCfg.GetInt("k") != Lord.k)
        {
            ShowMessage("notice_player_absent");
            return;
        }
        show(Lord.k, true, uidk);
        CloseUI();
    }
}
