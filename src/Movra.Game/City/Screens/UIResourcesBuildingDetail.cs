namespace Movra.Game;

/// <summary>Shows what each level of a resource building or a house gives.</summary>
public class UIResourcesBuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", DetailFormat.Integer),
    new("p_speed", "p_speed", DetailFormat.Integer),
    new("h_limit", "h_limit", DetailFormat.Integer),
    new("extra_effect", "extra_effect", DetailFormat.Extra, 2))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("ResourcesBuildingDetailUI", build_id, build_lv, idu);

    /// <summary>
    /// Hides the second page if none of the listed rows has an extra effect, because that is its only column.
    /// </summary>
    protected override void UpdateList(string type)
    {
        var (star, count) = GetStarAndCount(type, Levels);
        var rowCount = type == StarTab ? Math.Min(count, Math.Max(star, 0) + 1) : count;
        var hasExtra = Enumerable.Range(1, Math.Max(0, rowCount))
            .Any(number => GetLevelRow(type, number)?.GetString("extra_effect").Length > 0);
        if (!hasExtra && m_page != 1)
        {
            TurnToPage(1);
            return;
        }
        base.UpdateList(type);
        ShowPager(hasExtra, hasExtra);
    }
}
