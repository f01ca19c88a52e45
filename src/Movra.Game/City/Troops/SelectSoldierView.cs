namespace Movra.Game;

/// <summary>
/// Shows a type of soldier: its picture, how many the player has, and bars that compare its attack, defence and life
/// with given maximums.
/// </summary>
public class SelectSoldierView(SceneObject panel)
{
    public void UpdateView(string selectSoldier, int soldierNum, int soldierSum, int maxAtk, int maxDef, int maxHp,
        bool soldierIconGrey)
    {
        var (row, stats) = (TroopTable.Row(selectSoldier), TroopTable.Stats(selectSoldier));
        panel.SetText("Strength", string.Format(
            CultureInfo.InvariantCulture, "[FFE5C4]" + Localization.Get("teleport_function_78"),
            "[B19201]" + row.GetString("strength")));
        panel.ShowRange("DamageAdd", row);
        panel.SetText("Name", TroopTable.Name(selectSoldier));
        panel.SetText("SoldierNumBG/Label", $"{soldierNum:N0} ({soldierSum:N0})");
        panel.GetWidget<ProgressBar>("SoldierAtk/Slider").Value = TroopTable.Ratio(stats.Attack, maxAtk);
        panel.GetWidget<ProgressBar>("SoldierDefense/Slider").Value = TroopTable.Ratio(stats.Defence, maxDef);
        panel.GetWidget<ProgressBar>("SoldierHp/Slider").Value = TroopTable.Ratio(stats.Life, maxHp);
        panel.ShowSoldier("Icon", row.GetString("head"));
        panel.GetWidget<Picture>("Icon").SetGrey(soldierIconGrey);
        panel.GetWidget<Button>("DetailInfo").SetListener(() => UISoldierDetail.Show(selectSoldier, 0));
    }
}
