namespace Movra.Game;

/// <summary>
/// Lets the player invest diamonds in a savings plan. While a plan is running, shows it and lets the player end it
/// early.
/// </summary>
public class UIInvestmentsInfo : EventScreen
{
    private int _id;

    private JsonTree m_data => Table("founds", _id);

    private int curInvestmentsNum => xWidget<XNumSelectProcessBar>("NumSelectBar").curNum;

    public static void Show(int id) =>
        Activities.UpdateInvestmentsInfo(new XUIEventCallback(null, _ => Open("InvestmentsInfoUI", "index", id)));

    public static string FormatTerm(JsonTree fund) =>
        fund.GetInt("day") + Text(fund.GetInt("day") == 1 ? "day_tips_one" : "day_tips");

    public static string FormatPercent(JsonTree fund) => $"{(int)(fund.GetDecimal("rate") * 100)}%";

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _id = e.ps.GetInt("index");
        var runningPlan = Store.GetSubJsonTree("financialFund.fund");
        SetText("title", Text($"FUNDS_play_event{_id + 1}"));
        xWidget<Sprite>("Icon").SetSpriteName(m_data.GetInt("day") + "rilicai");
        SetText("term/value", FormatTerm(m_data));
        SetText("rate/value", FormatPercent(m_data));
        SetActive("TimeDownInfo", runningPlan != null);
        SetActive("SelectInfo", runningPlan is null);
        SetActive("GetDiamondBtn", runningPlan is null);
        OnTap("GetDiamondBtn", OpenRecharge);
        SetText("Describe",
            Text(runningPlan is null ? "FUNDS_play_event16" : "FUNDS_play_event21", m_data.GetInt("least")));
        if (runningPlan != null)
        {
            ShowRunningPlan(runningPlan);
            return;
        }
        var selector = Object.SetUpCountSelector();
        selector.SetNum(m_data.GetInt("limit"), XNumSelectProcessBar.NumDisplayFormat.Num, RefreshView);
        selector.SetNum(Math.Min(Diamonds, m_data.GetInt("limit")));
        Object.ShowActionButton("Btn", "btn_lvse", Text("FUNDS_play_event17"), Invest);
        RefreshView();
    }

    public override void CloseUI()
    {
        base.CloseUI();
        UIMgr.instance.OnEvent(UIWelfareActivity.Screen, nameof(RefreshView));
    }

    [Callable]
    public void RefreshView()
    {
        if (xSubObject("SelectInfo").ActiveSelf)
            ShowAmounts(curInvestmentsNum, curInvestmentsNum < m_data.GetInt("least") || curInvestmentsNum > Diamonds);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(RefreshView, "user_info.score.D");
    }

    private void ShowAmounts(int principal, bool isInvalid)
    {
        SetText("principal/value", $"{(isInvalid ? "[BB0303]" : "")}{principal:N0}");
        SetText("payout/value", $"[09AC01]{(int)(principal * (1 + m_data.GetDecimal("rate"))):N0}");
    }

    private void ShowRunningPlan(JsonTree plan)
    {
        var principal = plan.GetInt("principal");
        ShowAmounts(principal, false);
        xSubObject("TimeDownInfo").StartTimer(
            plan.GetInt("expire") - Now, m_data.GetInt("day") * ZubActivityController.SecondsPerDay, CloseUI);
        Object.ShowActionButton("Btn", "btn_chengse", Text("FUNDS_play_event22"), () => ShowConfirm(
            $"{Text("FUNDS_play_event23")}\n{Text("FUNDS_play_event24")} ({Text("word_D")} {principal:N0})",
            "FUNDS_play_event22", () => Activities.GetInvestmentsReward(WhileOpen(_ => CloseUI())), "word_prompt"));
    }

    private void Invest()
    {
        if (curInvestmentsNum < m_data.GetInt("least"))
            ShowMessage(Text("FUNDS_play_event18", NumberFormat.Grouped(m_data.GetInt("least"))));
        else if (Shortage.CheckAffordable("D", curInvestmentsNum, "msg_code_2"))
            Activities.StartInvestments(_id, curInvestmentsNum, WhileOpen(_ => CloseUI()));
    }
}
