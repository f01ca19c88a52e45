namespace Movra.Game;

// The savings plans, of which only one can run at a time.
public partial class UIWelfareActivity
{
    private void UpdateInvestmentsInfo(JsonTree reply) => xSubObject("InvestmentsInfo").List("list").Fill(
        Table("founds").SubTrees(), (cell, fund) => UpdateInvestmentsItem(cell, fund.Key.AsNumber(), fund.Row, reply));

    private void UpdateInvestmentsItem(SceneObject cell, int id, JsonTree row, JsonTree reply)
    {
        var runningPlan = reply.GetSubJsonTree("fund");
        var isRunning = runningPlan?.GetInt("id") == id;
        cell.SetText("Title", Text($"FUNDS_play_event{id + 1}"));
        cell.GetWidget<Sprite>("Icon").SetSpriteName(row.GetInt("day") + "rilicai");
        cell.SetText("InvestmentsTime", UIInvestmentsInfo.FormatTerm(row));
        cell.SetText("IntrestRate", UIInvestmentsInfo.FormatPercent(row));
        cell.List("Stars").Resize(row.GetInt("star"));
        cell.SetActive("Select", isRunning);
        if (row.GetInt("payment") == 1 && reply.GetInt("unlock") != 1)
            cell.ShowActionButton(
                "TakeBtn", "btn_lanse", Text("fund_unlock"),
                static () => ShowConfirm(Text("FUNDS_play_event9"), "fund_unlock", OpenRecharge));
        else if (isRunning && runningPlan!.GetInt("expire") <= Now)
            cell.ShowClaimButton(() => Activities.GetInvestmentsReward(WhileOpen(Refresh)));
        else if (isRunning)
            cell.ShowGoButton(() => UIInvestmentsInfo.Show(id), "FUNDS_play_event19");
        else
            cell.ShowActionButton("TakeBtn", "btn_lvse", Text("FUNDS_play_event25"),
                runningPlan is null ? () => UIInvestmentsInfo.Show(id)
                    : static () => ShowMessage("FUNDS_play_event10"));
    }
}
