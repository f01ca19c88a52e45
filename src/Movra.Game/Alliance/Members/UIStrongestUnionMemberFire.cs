namespace Movra.Game;

/// <summary>Expels many members at once who have long been away.</summary>
[RequiresChild("offTimeList", typeof(XList))]
[RequiresChild("castleList", typeof(XList))]
public class UIStrongestUnionMemberFire : XUnionUI
{
    private const int SecondsPerHour = 3600;

    private List<JsonTree> _memberData = [];
    private CheckboxList m_candidates = null!;
    private int selectTime;
    private int selectLv;
    private (int Hours, int Level) m_searched;

    protected override bool IsForMembers => true;

    public static void Show(List<JsonTree> data) => Open("StrongestUnionMemberFireUI", "list", data);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _memberData = e.ps.GetSubJsonTreeList("list");
        Choose(Rules.GetInt("expel_time_default"), Rules.GetInt("expel_castle_default"));
        UpdateList(tickAll: true);
        Poll(Follow);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_candidates = new CheckboxList(xWidget<Toggle>("allSelect"), xButton("fireBtn"));
        Offer("offTime", "expel_time", Hours, hours => Choose(hours, selectLv));
        Offer("castle", "expel_castle", Level, level => Choose(selectTime, level));
        OnTap("findBtn", () =>
        {
            UpdateList(tickAll: true);
            ShowMessage("msg_search_done");
        });
        OnMembersChanged(Follow);
        OnTap("fireBtn", () => UIMgr.instance.ShowOKCancelCloseMessageBox("confime_exit_clan", Fire, null));
    }

    private static string Hours(int hours) => UnionTexts.Format("Maincity_8", hours);

    private static string Level(int level) => $"{Text("Maincity_63")}{level}";

    private void Offer(string name, string rule, Func<int, string> describe, Action<int> choose)
    {
        var drop = xSubObject(name + "Drop");
        OnTap(name + "Sp", () => drop.SetActive(!drop.ActiveSelf));
        drop.Need(name + "List").Need<XList>().Refill(Rules.GetIntList(rule), (row, value) =>
        {
            row.SetText("name", describe(value));
            row.SetListener(() => choose(value));
        });
    }

    private void Choose(int hours, int level)
    {
        (selectTime, selectLv) = (hours, level);
        SetText("offTimeSp/Label", Hours(hours));
        SetText("castleSp/Label", Level(level));
        SetActive("offTimeDrop", false);
        SetActive("castleDrop", false);
    }

    /// <summary>Members leave, and who comes back isn't to be expelled.</summary>
    private void Follow() => Union.GetUnionMemberPostInfo(Union.gid, WhileOpen(reply =>
    {
        _memberData = reply.GetSubJsonTreeList("member");
        m_candidates.KeepSelection(() => Fill(tickAll: false));
    }));

    private void UpdateList(bool tickAll)
    {
        m_searched = (selectTime, selectLv);
        Fill(tickAll);
        xWidget<ScrollView>("scroll").ResetPosition();
    }

    private void Fill(bool tickAll)
    {
        var filterMember = _memberData.FindAll(member =>
            member.GetInt("status") < Union.status && member.GetInt("remain_position") == 0
                && member.GetInt("b1_lv") <= m_searched.Level
                && (Now - member.GetInt("last_login_time")) / SecondsPerHour >= m_searched.Hours);
        SetActive("NoMember", filterMember.Count == 0);
        m_candidates.Clear(tickAll);
        xWidget<XList>("list").Refill(filterMember, (row, member) =>
        {
            DrawFace(row, "head", member.GetString("head"));
            row.SetText("name", UnionTexts.Escaped(member, "name"));
            row.SetText("sword", UnionTexts.Amount(member, "sword"));
            row.SetText("lv", Level(member.GetInt("b1_lv")));
            row.GetWidget<XAge>("offTime").SetTime(member.GetInt("last_login_time"));
            m_candidates.Add(member.GetString("uid"), row.GetWidget<Toggle>("selected"));
        });
    }

    private void Fire() => Union.DoKick(string.Join(',', m_candidates.Checked), record =>
    {
        _memberData = record.GetSubJsonTreeList("member");
        UpdateList(xWidget<Toggle>("allSelect").Value);
    }, 0);
}
