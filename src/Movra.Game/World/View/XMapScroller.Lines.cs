namespace Movra.Game;

// The lines of the marches in view.
public sealed partial class XMapScroller
{
    // Lines are also drawn this far outside the view, so that armies don't suddenly appear at its edge.
    private const float LineMargin = 160;

    private readonly List<MarchRoute> m_routes = [];

    public LineMgr Lines => field ??= Object.NeedInChildren<LineMgr>();

    /// <summary>Returns the distance between two cells in columns. A row counts as half a column.</summary>
    public static int GetLineDistance(Vector2 pos1, Vector2 pos2) =>
        (int)new Vector2((int)pos1.X - (int)pos2.X, (int)pos1.Y / 2 - (int)pos2.Y / 2).Length();

    /// <param name="marches">The marches, by id.</param>
    public void UpdateMarchLine(JsonTree? marches)
    {
        List<MarchRoute> routes = [.. marches.Rows().Select(static march => march.Row)
            .Where(static march => (MarchTo)march.GetInt("to") is MarchTo.MARCH_TO_OUT or MarchTo.MARCH_TO_BACK)
            .Select(march => m_routes.Find(route => route.HasSameValues(march)) ?? new MarchRoute(march))
            .Where(static route => route.Segments.Count > 0)];
        // Keeps the lines of unchanged marches. Drawing them again would restart the fights that their armies show.
        foreach (var route in m_routes.Except(routes))
            Lines.FreeLine(route.Id);
        m_routes.Clear();
        m_routes.AddRange(routes);
        UpdateMarchLineClip();
    }

    /// <summary>Draws the visible part of each march.</summary>
    public void UpdateMarchLineClip()
    {
        var half = UIMgr.desktopFullSize / m_scale / 2 + new Vector2(LineMargin);
        foreach (var route in m_routes)
        {
            if (route.Clip(-Offset - half, -Offset + half))
                Lines.DrawLine(route);
            else
                Lines.FreeLine(route.Id);
        }
    }
}
