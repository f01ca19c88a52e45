/*
 * Handles applications to the alliance and its two conditions for joining, approval and a power
 * limit. The screen opens with a reply of Union.JoinUnionRequest, and accepting or refusing
 * requests it again for ShowApplicants, which rebuilds the rows and registers each checkbox in
 * m_applicants. The conditions are drawn from group.wait in Store and from Union.PowerLimit, which
 * the controller updates from its requests, so this screen only sends changes and redraws.
 */
namespace Movra.Game;

/// <summary>Lists the players who have applied to join the alliance, and sets the conditions for joining.</summary>
public class UIStrongestUnionRequest : XUnionUI
{
    /// <summary>
    /// Created in OnStart, since it needs the widgets; ShowApplicants must not run before that.
    /// </summary>
    private CheckboxList m_applicants = null!;

    protected override bool IsForMembers => true;

    private Toggle OpenJoinToggle => xWidget<Toggle>("ratifyTog");

    public static void Show() =>
        Union.JoinUnionRequest(static reply => UIMgr.instance.ShowUI("StrongestUnionRequestUI", reply));

    /// <summary>
    /// Members of other ranks only see a message, and the list isn't requested.
    /// </summary>
    public static void ShowToOfficers()
    {
        if (Union.IsR4R5)
            Show();
        else
            ShowMessage("msg_code_208");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ShowApplicants(e.ps);
        ShowJoinMode();
        SetActive("ModifyInfo", GlobalManager.IS_NEW_MAP);
        ShowPowerLimit(isEditing: false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_applicants = new CheckboxList(xWidget<Toggle>("AllSelect"), xButton("SureBtn"), xButton("RefuseBtn"));
        // The callback runs whatever the result code is, so the list is also loaded again after an
        // error.
        OnTap("SureBtn",
            () => Union.AgreeJoinUnionRequest(m_applicants.Checked, _ => Union.JoinUnionRequest(ShowApplicants)));
        OnTap("RefuseBtn",
            () => Union.RefuseJoinUnionRequest(m_applicants.Checked, _ => Union.JoinUnionRequest(ShowApplicants)));
        OpenJoinToggle.Handlers.Add(isOpen =>
        {
            // Shows the stored value again until the server has accepted the change.
            ShowJoinMode();
            // The toggle and the server's value are opposites: open sends 0, closed sends 1.
            Union.JoinUnionRequestRatify(isOpen ? 0 : 1, _ =>
            {
                // The controller stores the new value without firing an event, so the toggle has
                // to be redrawn here.
                ShowJoinMode();
                ShowMessage(isOpen ? "guild_open" : "guild_shut");
            });
        });
        Listen("update_union_mail_num", () =>
        {
            // Loads the list only if its length differs from the number of waiting applications:
            // with 3 rows and a count of 3 nothing is sent, with a count of 4 it is. The wrapper
            // keeps the player's selection, which ShowApplicants alone would clear.
            if (Union.IsR4R5 && Mail.GetMailRedNumByType(UnionRedPoint.Join) != xWidget<XList>("list").count)
                Union.JoinUnionRequest(
                    WhileOpen(view => m_applicants.RefillKeepingSelection(() => ShowApplicants(view))));
        });
        ReloadOnMemberChange(() => Union.GetMyUnionInfo(_ =>
        {
            ShowJoinMode();
            // ModifyBtn is visible only outside editing, so it tells the two modes apart.
            // Redrawing during editing would discard the number typed so far.
            if (xSubObject("ModifyBtn").ActiveSelf)
                ShowPowerLimit(isEditing: false);
        }));
        OnTap("ModifyBtn", () => ShowPowerLimit(isEditing: true));
        OnTap("PowerInputInfo", () =>
            UINumInput.Show(xSubObject("CalculatorPoint"), answer => SetText("PowerInput", answer.GetString("num"))));
        OnTap("PowerSaveBtn", SavePowerLimit);
    }

    /// <summary>
    /// Set silently because the toggle's handler sends a request; drawing the stored value must not
    /// trigger it.
    /// </summary>
    private void ShowJoinMode() => OpenJoinToggle.SetSilently(Store.GetInt("group.wait") == 0);

    private void ShowApplicants(JsonTree reply)
    {
        var applicants = reply.GetSubJsonTreeList("group_user");
        // The old rows' checkboxes must go before Refill adds the new ones, or Checked could still
        // return earlier applicants.
        m_applicants.Clear(checkAll: false);
        SetActive("Tip", applicants.Count == 0);
        xWidget<XList>("list").Refill(applicants, (row, lord) =>
        {
            row.SetText("PlayerName", UnionTexts.Escaped(lord, "name"));
            row.SetText("PlayerNick", UnionTexts.Escaped(lord, "nickname"));
            row.SetText("SwordNum", UnionTexts.FormatAmount(lord, "sword"));
            row.SetText("KillNum", UnionTexts.FormatAmount(lord, "kill_num"));
            DrawPortrait(row, "HeadIcon", lord.GetString("head"));
            row.OnTap("HeadIcon", () => ShowLord(lord.GetString("uid")));
            row.OnTap("PlayerName", () => ShowLord(lord.GetString("uid")));
            m_applicants.Add(lord.GetString("uid"), row.GetWidget<Toggle>("select"));
        });
    }

    private void ShowPowerLimit(bool isEditing)
    {
        SetActive("ModifyBtn", !isEditing);
        SetActive("PowerValue", !isEditing);
        SetActive("PowerSaveBtn", isEditing);
        SetActive("PowerInputInfo", isEditing);
        SetText("PowerValue", Union.PowerLimit);
        // Editing starts from the current limit, so saving without a change can be recognised in
        // SavePowerLimit.
        xLabel("PowerInput").SetInt(Union.PowerLimit);
    }

    private void SavePowerLimit()
    {
        Close("NumInputUI");
        // Text that isn't an int, such as an empty one or 3000000000, and an unchanged limit both
        // end editing without a request, and the current limit is shown again.
        if (!int.TryParse(xLabel("PowerInput").Text, CultureInfo.InvariantCulture, out var limit)
            || limit == Union.PowerLimit)
        {
            ShowPowerLimit(isEditing: false);
            return;
        }
        Union.SetPowerLimit(limit, _ =>
        {
            ShowPowerLimit(isEditing: false);
            ShowMessage("word_saveComplete", withIcon: true);
        });
    }
}
