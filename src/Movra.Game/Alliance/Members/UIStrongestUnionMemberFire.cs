/*
 * Lists alliance members below the player's own rank who pass a filter on hours offline and castle
 * level, and expels the ticked ones in one request. Picking a value in a drop-down only changes
 * selectTime and selectLv; opening the screen, the find button and a finished expulsion copy them
 * to m_appliedFilter through UpdateList. The polled Reload redraws with the applied filter and
 * keeps the ticks. OnStart must run before OnShow, because drawing needs the CheckboxList created
 * there.
 */
namespace Movra.Game;

/// <summary>
/// Finds members who have been away for a long time and whose castle has a low level, and expels the selected ones.
/// </summary>
[RequiresChild("offTimeList", typeof(XList))]
[RequiresChild("castleList", typeof(XList))]
public class UIStrongestUnionMemberFire : XUnionUI
{
    private const int SecondsPerHour = 3600;

    private List<JsonTree> _memberData = [];
    private CheckboxList m_candidates = null!;
    private int selectTime;
    private int selectLv;
    /// <summary>
    /// Holds the filter of the list on screen. It is separate from selectTime and selectLv so that
    /// a poll doesn't apply a value that the player has picked but not searched with yet.
    /// </summary>
    private (int Hours, int Level) m_appliedFilter;

    protected override bool IsForMembers => true;

    public static void Show(List<JsonTree> data) => Open("StrongestUnionMemberFireUI", "list", data);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _memberData = e.ps.GetSubJsonTreeList("list");
        SelectFilters(Rules.GetInt("expel_time_default"), Rules.GetInt("expel_castle_default"));
        UpdateList(tickAll: true);
        Poll(Reload);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_candidates = new CheckboxList(xWidget<Toggle>("allSelect"), xButton("fireBtn"));
        FillFilter("offTime", "expel_time", FormatHours, hours => SelectFilters(hours, selectLv));
        FillFilter("castle", "expel_castle", FormatLevel, level => SelectFilters(selectTime, level));
        OnTap("findBtn", () =>
        {
            CloseFilters();
            UpdateList(tickAll: true);
            ShowMessage("msg_search_done");
        });
        ReloadOnMemberChange(Reload);
        OnTap("fireBtn", () => UIMgr.instance.ShowOKCancelCloseMessageBox("confime_exit_clan", ExpelSelected, null));
    }

    private static string FormatHours(int hours) => UnionTexts.Format("Maincity_8", hours);

    private static string FormatLevel(int level) => $"{Text("Maincity_63")}{level}";

    /// <summary>
    /// Builds one drop-down from a name prefix: "offTime" leads to the widgets "offTimeDrop",
    /// "offTimeSp" and "offTimeList". The values come from the integer list of the given rule, and
    /// a row passes its value to choose.
    /// </summary>
    private void FillFilter(string name, string rule, Func<int, string> describe, Action<int> choose)
    {
        var dropDown = xSubObject(name + "Drop");
        OnTap(name + "Sp", () => dropDown.SetActive(!dropDown.ActiveSelf));
        dropDown.Need(name + "List").Need<XList>().Refill(Rules.GetIntList(rule), (row, value) =>
        {
            row.SetText("name", describe(value));
            row.SetListener(() => choose(value));
        });
    }

    private void SelectFilters(int hours, int level)
    {
        (selectTime, selectLv) = (hours, level);
        SetText("offTimeSp/Label", FormatHours(hours));
        SetText("castleSp/Label", FormatLevel(level));
        CloseFilters();
    }

    private void CloseFilters()
    {
        SetActive("offTimeDrop", false);
        SetActive("castleDrop", false);
    }

    /// <summary>Reloads the members, because some may have left or logged in again.</summary>
    private void Reload() => Union.GetUnionMemberPostInfo(Union.gid, WhileOpen(reply =>
    {
        _memberData = UIStrongestUnionMember.Sort(reply.GetSubJsonTreeList("member"));
        m_candidates.RefillKeepingSelection(() => DrawCandidates(tickAll: false));
    }));

    private void UpdateList(bool tickAll)
    {
        m_appliedFilter = (selectTime, selectLv);
        DrawCandidates(tickAll);
        xWidget<ScrollView>("scroll").ResetPosition();
    }

    private void DrawCandidates(bool tickAll)
    {
        // Keeps members of a lower rank than the player's, without a reserved seat, up to and
        // including the chosen level. The integer division counts whole hours: with a filter of 2
        // hours, 7199 seconds offline give 1 and fail, while 7200 give 2 and pass.
        var filterMember = _memberData.FindAll(member =>
            member.GetInt("status") < Union.status && member.GetInt("remain_position") == 0
                && member.GetInt("b1_lv") <= m_appliedFilter.Level
                && (Now - member.GetInt("last_login_time")) / SecondsPerHour >= m_appliedFilter.Hours);
        SetActive("NoMember", filterMember.Count == 0);
        m_candidates.Clear(tickAll);
        xWidget<XList>("list").Refill(filterMember, (row, member) =>
        {
            DrawPortrait(row, "head", member.GetString("head"));
            row.SetText("name", UnionTexts.Escaped(member, "name"));
            row.SetText("sword", UnionTexts.FormatAmount(member, "sword"));
            row.SetText("lv", FormatLevel(member.GetInt("b1_lv")));
            row.GetWidget<XAge>("offTime").SetTime(member.GetInt("last_login_time"));
            m_candidates.Add(member.GetString("uid"), row.GetWidget<Toggle>("selected"));
        });
    }

    /// <summary>
    /// Sends the ticked uids as one comma-separated string, with 0 so that no seat is reserved. The
    /// callback takes the updated member list and goes through UpdateList, so a filter picked since
    /// the last search takes effect here as well.
    /// </summary>
    private void ExpelSelected() => Union.DoKick(string.Join(',', m_candidates.Checked), memberList =>
    {
        _memberData = UIStrongestUnionMember.Sort(memberList.GetSubJsonTreeList("member"));
        UpdateList(xWidget<Toggle>("allSelect").Value);
    }, 0);
}
