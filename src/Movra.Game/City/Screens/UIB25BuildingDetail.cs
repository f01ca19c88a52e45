namespace Movra.Game;

/// <summary>The levels of the prison, and how much captured lords of each level strengthen the army.</summary>
public class UIB25BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength"),
    new("execute_time", "execute_time", DetailForm.Localized),
    new("extra_effect", "extra_effect", DetailForm.Extra),
    new("effect", "imprison_atk", DetailForm.Own, 2))
{
    public static void Show(string build_id, int build_lv, string idu) => Place("B25BuildingDetailUI", build_id, build_lv, idu);

    protected override void UpdateList(string type)
    {
        if (Page == 1)
        {
            base.UpdateList(type);
            return;
        }
        var list = xWidget<XList>("list")!;
        list.Clear();
        foreach (var row in (ConfigManager.GetConfig("kelda_imprison_effect") ?? JsonTree.Empty).Values.OfType<JsonTree>())
        {
            var attack = (row.GetFloat("effect.atk_a") * 100).ToString("G7", CultureInfo.InvariantCulture);
            FillCells(list.AddElement(false)!.Object.FindSubObject("cells")!, xSubObject("cell")!,
                [(LevelTab, $"{row.GetString("imprison_low_lv")}-{row.GetString("imprison_limit_lv")}"), ("effect", attack + "%")]);
        }
    }
}
