namespace Movra.Game;

/// <summary>The levels of fields and houses.</summary>
public class UIResourcesBuildingDetail() : UIBuildingPageDetail(
    new("strength", "strength", DetailFormat.Integer),
    new("p_speed", "p_speed", DetailFormat.Integer),
    new("h_limit", "h_limit", DetailFormat.Integer),
    new("extra_effect", "extra_effect", DetailFormat.Extra, 2))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        OpenBeside("ResourcesBuildingDetailUI", build_id, build_lv, idu);

    /// <summary>The second page is there only while a listed row has something to say on it.</summary>
    protected override void UpdateList(string type)
    {
        var (star, count) = GetStarAndCount(type, Levels);
        var listed = type == StarTab ? Math.Min(count, Math.Max(star, 0) + 1) : count;
        var hasExtra = Enumerable.Range(1, Math.Max(0, listed))
            .Any(number => RowOf(type, number)?.GetString("extra_effect").Length > 0);
        if (!hasExtra && m_page != 1)
        {
            TurnTo(1);
            return;
        }
        base.UpdateList(type);
        ShowPager(hasExtra, hasExtra);
    }
}
