namespace Movra.Game;

/// <summary>Proposes a merger to another alliance, or withdraws the proposal.</summary>
public class UIUnionMergeApply : XUnionMergeUI
{
    private const string PendingField = "apply_e_time";

    private JsonTree? m_receiver;

    protected override bool IsForMembers => true;

    private bool IsPending => m_receiver?.GetInt(PendingField) >= 1;

    /// <param name="acceptUnionInfo">The record of the other alliance. This screen stores in it whether a proposal is
    /// pending.</param>
    public static void Show(JsonTree mergeViewInfo, JsonTree? acceptUnionInfo) =>
        Open("UnionMergeApplyUI", "mergeViewInfo", mergeViewInfo, "acceptUnionInfo", acceptUnionInfo);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var choice = e.ps.GetSubJsonTree("mergeViewInfo.apply_data");
        m_receiver = e.ps.GetSubJsonTree("acceptUnionInfo");
        SetText("label_price", Rules.GetString("merge_cost"));
        ShowMerger(e.ps.GetSubJsonTree("mergeViewInfo") ?? [], choice, isLocked: choice is { IsEmpty: false });
        UpdateBtnState();
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Reports a completed merger if the player's alliance disappears while his proposal is pending.
        Listen("OnRemoveGroup", () =>
        {
            if (IsPending)
                ShowMessage("msg_combination_P");
        });
        ReloadOnMemberChange(CheckProposal);
        OnTap("DetailBtn", static () => ShowRules("desc_rule_combine"));
        OnTap("ContainerApply/unionName", () =>
            UIOthersStrongestUnion.Show(ApplicantUnion.GetString("gid"), false, true));
        OnTap("ContainerAccept/unionName", () =>
            UIOthersStrongestUnion.Show(ReceiverUnion.GetString("gid"), false, true));
        OnTap("btnApply", () => Union.RequestMergeUnion(
            ReceiverUnion.GetString("gid"), LeadingUnion.GetString("uidk"), UnionWithKeptName.GetString("gid"),
            new XUIEventCallback(this, _ => SetPending(Now))));
        OnTap("btnCancle", () => ShowConfirm(
            UnionTexts.Format("msg_cancel_02", UnionTexts.FormatTaggedName(ReceiverUnion)),
            () => Union.CancleMergeUnion(ReceiverUnion.GetString("gid"),
                new XUIEventCallback(this, _ => SetPending(0)))));
    }

    /// <summary>
    /// Checks whether the other leader has answered. After an accepted merger, one of the two alliances no longer
    /// exists, and the server refuses the request.
    /// </summary>
    private void CheckProposal()
    {
        if (IsPending)
            Union.RequestMergeUnionViewInfo(ReceiverUnion.GetString("gid"), (code, reply) =>
            {
                if (this == null || ZubBridge.IsReplyLost(code))
                    return;
                if (code != "ok")
                {
                    Close(UIOthersStrongestUnion.Screen, uiName);
                    ShowMessage(code == "alliance_dissolved" ? "msg_combination_P" : code);
                }
                else if (!reply.ContainsKey("apply_data"))
                {
                    SetPending(0);
                }
            });
    }

    private void SetPending(int proposalTime)
    {
        m_receiver!.SetInt(PendingField, proposalTime);
        SetLocked(proposalTime > 0);
        UpdateBtnState();
    }

    private void UpdateBtnState()
    {
        SetActive("btnApply", !IsPending);
        SetActive("btnCancle", IsPending);
    }
}
