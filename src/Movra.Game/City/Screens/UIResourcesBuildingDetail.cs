namespace Movra.Game;

/// <summary>Shows what each level of a resource building or a house gives.</summary>
public class UIResourcesBuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", LevelTableFormat.Integer),
    new("p_speed", "p_speed", LevelTableFormat.Production),
    new("h_limit", "h_limit", LevelTableFormat.Production),
    new("extra_effect", "extra_effect", LevelTableFormat.Extra, 2))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenBeside("ResourcesBuildingDetailUI", buildingType, build_lv, slotId);

    /// <summary>
    /// Hides the second page, which only has a column for extra effects, if none of the listed levels has one.
    /// </summary>
    protected override void UpdateList(string tab)
    {
        var (starCount, count) = GetStarAndCount(tab, Levels);
        var rowCount = tab == StarTab ? Math.Min(count, Math.Max(starCount, 0) + 1) : count;
        var hasExtra = Enumerable.Range(1, Math.Max(0, rowCount))
            .Any(number => GetLevelRow(tab, number)?.GetString("extra_effect").Length > 0);
        if (!hasExtra && m_page != 1)
        {
            TurnToPage(1);
            return;
        }
        base.UpdateList(tab);
        ShowPager(hasExtra, hasExtra);
    }
}
