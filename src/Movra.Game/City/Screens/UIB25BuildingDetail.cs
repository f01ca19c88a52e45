namespace Movra.Game;

/// <summary>
/// Shows what each level of the prison gives. The second page shows how much captured lords strengthen the army,
/// depending on their level.
/// </summary>
public class UIB25BuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength"),
    new("execute_time", "execute_time", LevelTableFormat.Localized),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra),
    new("effect", "imprison_atk", LevelTableFormat.Custom, 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("B25BuildingDetailUI", buildingType, build_lv, slotId);

    protected override void UpdateTitle(string tab)
    {
        TogglePageTitle();
        ShowTitles(m_page == 1 ? "word_grade" : "imprison_level");
    }

    protected override void UpdateList(string tab)
    {
        if (m_page == 1)
        {
            base.UpdateList(tab);
            return;
        }
        var list = GetListByPage();
        foreach (var row in (ConfigManager.GetConfig("kelda_imprison_effect")
            ?? JsonTree.Empty).Values.OfType<JsonTree>())
            FillRow(
                list.AddElement(false)!, $"{row.GetString("imprison_low_lv")}-{row.GetString("imprison_limit_lv")}",
                NumberFormat.Percent(row.GetFloat("effect.atk_a")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_have_star_page = false;
    }

    /// <summary>Lists every level in the table, because the prison has no stars.</summary>
    protected override (int Star, int Count) GetStarAndCount(string tab, JsonTree table) => (0, table.Count);
}
