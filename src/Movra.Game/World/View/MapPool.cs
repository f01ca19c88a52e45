namespace Movra.Game;

/// <summary>
/// Holds the map objects made from one template: those in use, by cell, and those that can be reused.
/// </summary>
internal sealed class MapPool<T>(string template, SceneObject parent) where T : MapPart
{
    private readonly Dictionary<(int X, int Y), T> m_used = [];

    // Objects that can be reused, by the cell where they last stood. The first object has been unused for longest.
    private readonly OrderedDictionary<(int X, int Y), T> m_unused = [];

    public T? this[int x, int y] => m_used.GetValueOrDefault((x, y));

    /// <summary>
    /// Returns the object on a cell. If there is none, adds one, preferably the object that last stood there, because
    /// it still shows the cell's content.
    /// </summary>
    public T GetOrAdd(int x, int y)
    {
        if (m_used.TryGetValue((x, y), out var part))
            return part;
        if (!m_unused.Remove((x, y), out part))
            part = m_unused.Count > 0 ? TakeOldest() : MapWidgets.Add(parent, template).Need<T>();
        m_used[(x, y)] = part;
        part.Object.SetActive(true);
        part.SetPos(x, y);
        return part;
    }

    public void Release(int x, int y)
    {
        if (!m_used.Remove((x, y), out var part))
            return;
        part.Object.SetActive(false);
        m_unused[(x, y)] = part;
    }

    public void ReleaseOutside(int minX, int maxX, int minY, int maxY)
    {
        foreach (var (cell, part) in m_used)
            if (!part.IsVisible(minX, maxX, minY, maxY))
                Release(cell.X, cell.Y);
    }

    public void ReleaseAll() => ReleaseOutside(0, -1, 0, -1);

    private T TakeOldest()
    {
        var (_, part) = m_unused.GetAt(0);
        m_unused.RemoveAt(0);
        return part;
    }
}
