namespace Movra.Game;

/// <summary>
/// Shows a type of soldier: its picture, how many the player has, and bars that compare its attack, defence and life
/// with given maximums.
/// </summary>
public class SelectSoldierView(SceneObject info)
{
    public void UpdateView(string selectSoldier, int soldierNum, int soldierSum, int maxAtk, int maxDef, int maxHp,
        bool soldierIconGrey)
    {
        var (row, stats) = (TroopRules.Row(selectSoldier), TroopRules.Stats(selectSoldier));
        info.SetText("Strength", string.Format(
            CultureInfo.InvariantCulture, "[FFE5C4]" + Localization.Get("teleport_function_78"),
            "[B19201]" + row.GetString("strength")));
        info.ShowRange("DamageAdd", row);
        info.SetText("Name", TroopRules.Name(selectSoldier));
        info.SetText("SoldierNumBG/Label", $"{soldierNum:N0} ({soldierSum:N0})");
        info.GetWidget<ProgressBar>("SoldierAtk/Slider").Value = TroopRules.Ratio(stats.Attack, maxAtk);
        info.GetWidget<ProgressBar>("SoldierDefense/Slider").Value = TroopRules.Ratio(stats.Defence, maxDef);
        info.GetWidget<ProgressBar>("SoldierHp/Slider").Value = TroopRules.Ratio(stats.Life, maxHp);
        info.ShowSoldier("Icon", row.GetString("head"));
        info.GetWidget<Picture>("Icon").SetGrey(soldierIconGrey);
        info.GetWidget<Button>("DetailInfo").SetListener(() => UISoldierDetail.Show(selectSoldier, 0));
    }
}
