namespace Movra.Game;

/// <summary>Shows the lines of the marches in view, and reuses the lines of marches that have ended.</summary>
public sealed class LineMgr : Component
{
    private readonly Dictionary<string, XArmyLine> m_lines = [];
    private readonly Stack<XArmyLine> m_lineCache = [];

    /// <summary>The world map's instance; null until the map is first opened.</summary>
    public static LineMgr? instance => UIMgr.instance.FindUI(UIWorldMap.Screen)?.GetComponentInChildren<LineMgr>();

    public XArmyLine? GetLine(string marchId) => m_lines.GetValueOrDefault(marchId);

    public void DrawLine(MarchRoute route)
    {
        if (!m_lines.TryGetValue(route.Id, out var line))
        {
            line = m_lineCache.Count > 0 ? m_lineCache.Pop() : MapWidgets.Add(Object, "map/line").Need<XArmyLine>();
            m_lines[route.Id] = line;
            line.Object.SetActive(true);
            line.UpdateLine(route);
        }
        line.UpdateLineClip();
    }

    public void FreeLine(string marchId)
    {
        if (!m_lines.Remove(marchId, out var freedLine))
            return;
        freedLine.Object.SetActive(false);
        m_lineCache.Push(freedLine);
    }

    protected override void OnFrame()
    {
        var now = TimeMgr.instance.GetTimeStampMilli2();
        foreach (var line in m_lines.Values)
            line.UpdatePos(now);
    }
}
