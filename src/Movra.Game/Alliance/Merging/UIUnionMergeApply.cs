namespace Movra.Game;

/// <summary>Proposes a merger to another alliance, or takes the proposal back.</summary>
public class UIUnionMergeApply : XUnionMergeUI
{
    private const string Pending = "apply_e_time";

    private JsonTree? m_receiver;

    protected override bool IsForMembers => true;

    private bool IsPending => m_receiver?.GetInt(Pending) >= 1;

    /// <param name="acceptUnionInfo">The other alliance's record, in which this notes whether a proposal waits.</param>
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
        // A leader whose alliance goes while he proposes has not left it: it is part of the other one now.
        Listen("OnRemoveGroup", () =>
        {
            if (IsPending)
                ShowMessage("msg_combination_P");
        });
        OnMembersChanged(Follow);
        OnTap("DetailBtn", static () => ShowRules("desc_rule_combine"));
        OnTap("ContainerApply/unionName", () => UIOthersStrongestUnion.Show(Apply.GetString("gid"), false, true));
        OnTap("ContainerAccept/unionName", () => UIOthersStrongestUnion.Show(Receive.GetString("gid"), false, true));
        OnTap("btnApply", () => Union.RequestMergeUnion(
            Receive.GetString("gid"), Leading.GetString("uidk"), Naming.GetString("gid"),
            new XUIEventCallback(this, _ => Note(Now))));
        OnTap("btnCancle", () => ShowConfirm(
            UnionTexts.Format("msg_cancel_02", UnionTexts.Tagged(Receive)),
            () => Union.CancleMergeUnion(Receive.GetString("gid"), new XUIEventCallback(this, _ => Note(0)))));
    }

    /// <summary>The other leader may have answered; once he has agreed, there is only one alliance left.</summary>
    private void Follow()
    {
        if (IsPending)
            Union.RequestMergeUnionViewInfo(Receive.GetString("gid"), (error, view) =>
            {
                if (this == null || ZubBridge.IsReplyLost(error))
                    return;
                if (error != "ok")
                {
                    Close(UIOthersStrongestUnion.Screen, uiName);
                    ShowMessage(error == "alliance_dissolved" ? "msg_combination_P" : error);
                }
                else if (!view.ContainsKey("apply_data"))
                {
                    Note(0);
                }
            });
    }

    private void Note(int applied)
    {
        m_receiver!.SetInt(Pending, applied);
        Lock(applied > 0);
        UpdateBtnState();
    }

    private void UpdateBtnState()
    {
        SetActive("btnApply", !IsPending);
        SetActive("btnCancle", IsPending);
    }
}
