namespace Movra.Game;

/// <summary>The lords who want to join, and the rules for joining.</summary>
[RequiresChild("list", typeof(XList))]
[RequiresChild("AllSelect", typeof(Toggle))]
[RequiresChild("ratifyTog", typeof(Toggle))]
public class UIStrongestUnionRequest : XUnionUI
{
    private TickList m_applicants = null!;

    protected override bool IsForMembers => true;

    private Toggle IsOpen => xWidget<Toggle>("ratifyTog")!;

    public static void Show() => Union.JoinUnionRequest(static reply => UIMgr.instance.ShowUI("StrongestUnionRequestUI", reply));

    public static void ShowToOfficers()
    {
        if (Union.IsR4R5)
            Show();
        else
            Tell("msg_code_208");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ShowApplicants(e.ps);
        ShowJoinMode();
        SetShown("ModifyInfo", GlobalManager.IS_NEW_MAP);
        ShowPowerLimit(isEditing: false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_applicants = new TickList(xWidget<Toggle>("AllSelect")!, xButton("SureBtn")!, xButton("RefuseBtn")!);
        OnClick("SureBtn", () => Union.AgreeJoinUnionRequest(m_applicants.Ticked, _ => Union.JoinUnionRequest(ShowApplicants)));
        OnClick("RefuseBtn", () => Union.RefuseJoinUnionRequest(m_applicants.Ticked, _ => Union.JoinUnionRequest(ShowApplicants)));
        IsOpen.Handlers.Add(isOpen =>
        {
            // The switch shows what the server has taken, so it moves with the reply.
            ShowJoinMode();
            Union.JoinUnionRequestRatify(isOpen ? 0 : 1, _ =>
            {
                ShowJoinMode();
                Tell(isOpen ? "guild_open" : "guild_shut");
            });
        });
        On("update_union_mail_num", () =>
        {
            // A choice that is being made isn't taken from the player.
            if (IsActive() && m_applicants.Ticked.Count == 0 && Mail.GetMailRedNumByType(UnionRed.Join) != xWidget<XList>("list")!.count)
                Union.JoinUnionRequest(ShowApplicants);
        });
        OnClick("ModifyBtn", () => ShowPowerLimit(isEditing: true));
        OnClick("PowerInputInfo", () =>
            UINumInput.Show(xSubObject("CalculatorPoint")!, answer => SetText("PowerInput", answer.GetString("num"))));
        OnClick("PowerSaveBtn", SavePowerLimit);
    }

    private void ShowJoinMode() => IsOpen.SetSilently(Store.GetInt("group.wait") == 0);

    private void ShowApplicants(JsonTree view)
    {
        var applicants = view.GetSubJsonTreeList("group_user");
        m_applicants.Clear(tickAll: false);
        SetShown("Tip", applicants.Count == 0);
        Fill(xWidget<XList>("list")!, applicants, (row, lord) =>
        {
            SetText(row, "PlayerName", UnionTexts.Typed(lord, "name"));
            SetText(row, "PlayerNick", UnionTexts.Typed(lord, "nickname"));
            SetText(row, "SwordNum", UnionTexts.Amount(lord, "sword"));
            SetText(row, "KillNum", UnionTexts.Amount(lord, "kill_num"));
            SetHead(row, "HeadIcon", lord.GetString("head"));
            OnClick(row, "HeadIcon", () => ShowLord(lord.GetString("uid")));
            OnClick(row, "PlayerName", () => ShowLord(lord.GetString("uid")));
            m_applicants.Add(lord.GetString("uid"), Part<Toggle>(row, "select"));
        });
    }

    private void ShowPowerLimit(bool isEditing)
    {
        SetShown("ModifyBtn", !isEditing);
        SetShown("PowerValue", !isEditing);
        SetShown("PowerSaveBtn", isEditing);
        SetShown("PowerInputInfo", isEditing);
        xLabel("PowerValue").SetInt(Union.PowerLimit);
        xLabel("PowerInput").SetInt(Union.PowerLimit);
    }

    private void SavePowerLimit()
    {
        Close("NumInputUI");
        if (!int.TryParse(xLabel("PowerInput")!.Text, CultureInfo.InvariantCulture, out var limit) || limit == Union.PowerLimit)
        {
            ShowPowerLimit(isEditing: false);
            return;
        }
        Union.SetPowerLimit(limit, _ =>
        {
            ShowPowerLimit(isEditing: false);
            Tell("word_saveComplete", withIcon: true);
        });
    }
}
