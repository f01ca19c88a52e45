namespace Movra.Game;

/// <summary>
/// Calculates the cost and time of training a number of soldiers, without buffs. It doesn't start any training.
/// </summary>
public class UITraining : TroopScreen
{
    public static void Show(string soldierId, int maxSoldierNum, int slotId) => UIMgr.instance.ShowUI(
        "TrainingUI",
        JsonTree.Create("solider_id", soldierId, "maxSoldierNum", maxSoldierNum, "build_idu", slotId));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DisbandBtn", UIDisbandTroop.Show);
    }

    protected override void Draw()
    {
        var id = Args.GetString("solider_id");
        var countSelector = Object.SetUpCountSelector();
        var row = TroopTable.Row(id);
        var stats = TroopTable.Row(id).GetSubJsonTree("property", JsonTree.Empty);
        SetText("title", TroopTable.Name(id));
        Object.ShowSoldier("Icon", row.GetString("head"));
        foreach (var stat in (string[])["strength", "food_consume", "weight"])
            SetText(stat, NameValue(stat, row.GetString(stat)));
        xWidget<XList>("layout").FillNameValues(stats.Keys.Select(key => (key, stats.GetString(key))));
        SetText("Sum", $"/{Args.GetInt("maxSoldierNum"):N0}");
        countSelector.SetUpWithMinimumOne(Args.GetInt("maxSoldierNum"), 1, () =>
        {
            xWidget<XSoldierRes>("ResInfo").UpdateView(countSelector.curNum, TroopTable.Cost(id));
            SetText("realTime", NumberFormat.Duration(countSelector.curNum * row.GetInt("train_time")));
        });
    }
}
