namespace Movra.Game;

/// <summary>Expels many members at once who have long been away.</summary>
[RequiresChild("offTimeList", typeof(XList))]
[RequiresChild("castleList", typeof(XList))]
[RequiresChild("allSelect", typeof(Toggle))]
public class UIStrongestUnionMemberFire : XUnionUI
{
    private const int SecondsAnHour = 3600;

    private List<JsonTree> _memberData = [];
    private TickList m_candidates = null!;
    private int selectTime;
    private int selectLv;

    protected override bool IsForMembers => true;

    public static void Show(List<JsonTree> data) => Open("StrongestUnionMemberFireUI", "list", data);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _memberData = e.ps.GetSubJsonTreeList("list");
        Choose(Rules.GetInt("expel_time_default"), Rules.GetInt("expel_castle_default"));
        UpdateList(tickAll: true);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_candidates = new TickList(xWidget<Toggle>("allSelect")!, xButton("fireBtn")!);
        Offer("offTime", "expel_time", Hours, hours => Choose(hours, selectLv));
        Offer("castle", "expel_castle", Level, level => Choose(selectTime, level));
        OnClick("findBtn", () =>
        {
            UpdateList(tickAll: true);
            Tell("msg_search_done");
        });
        OnClick("fireBtn", () => Confirm(Localization.Get("confime_exit_clan"), Fire));
    }

    private static string Hours(int hours) => UnionTexts.Format("Maincity_8", hours);

    private static string Level(int level) => $"{Localization.Get("Maincity_63")}{level}";

    private void Offer(string name, string rule, Func<int, string> describe, Action<int> choose)
    {
        var drop = xSubObject(name + "Drop")!;
        OnClick(name + "Sp", () => drop.SetActive(!drop.ActiveSelf));
        Fill(drop.FindDeep(name + "List")!.GetComponent<XList>()!, Rules.GetIntList(rule), (row, value) =>
        {
            SetText(row, "name", describe(value));
            row.SetListener(() => choose(value));
        });
    }

    private void Choose(int hours, int level)
    {
        (selectTime, selectLv) = (hours, level);
        SetText("offTimeSp/Label", Hours(hours));
        SetText("castleSp/Label", Level(level));
        SetShown("offTimeDrop", false);
        SetShown("castleDrop", false);
    }

    private void UpdateList(bool tickAll)
    {
        var filterMember = _memberData.FindAll(member => member.GetInt("status") < Union.status && member.GetInt("remain_position") == 0
            && member.GetInt("b1_lv") <= selectLv && (Now - member.GetInt("last_login_time")) / SecondsAnHour >= selectTime);
        SetShown("NoMember", filterMember.Count == 0);
        m_candidates.Clear(tickAll);
        Fill(xWidget<XList>("list")!, filterMember, (row, member) =>
        {
            SetHead(row, "head", member.GetString("head"));
            SetText(row, "name", UnionTexts.Typed(member, "name"));
            SetText(row, "sword", UnionTexts.Amount(member, "sword"));
            SetText(row, "lv", Level(member.GetInt("b1_lv")));
            SetText(row, "offTime", UnionTexts.Age(member.GetInt("last_login_time")));
            m_candidates.Add(member.GetString("uid"), Part<Toggle>(row, "selected"));
        });
        xWidget<ScrollView>("scroll")!.ResetPosition();
    }

    private void Fire() => Union.DoKick(string.Join(',', m_candidates.Ticked), record =>
    {
        _memberData = record.GetSubJsonTreeList("member");
        UpdateList(xWidget<Toggle>("allSelect")!.Value);
    }, 0);
}
