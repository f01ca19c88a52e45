namespace Movra.Game;

/// <summary>The parts of one template that lie on the map, by cell, and those that wait to be used again.</summary>
internal sealed class MapPool<T>(string template, SceneObject parent) where T : MapPart
{
    private readonly Dictionary<(int X, int Y), T> m_laid = [];

    // By the cells where they stood, the first parked first.
    private readonly OrderedDictionary<(int X, int Y), T> m_parked = [];

    public T? this[int x, int y] => m_laid.GetValueOrDefault((x, y));

    /// <summary>
    /// The part on a cell; one is laid there if there is none, best the one that stood there last and shows it still.
    /// </summary>
    public T Lay(int x, int y)
    {
        if (m_laid.TryGetValue((x, y), out var part))
            return part;
        if (!m_parked.Remove((x, y), out part))
            part = m_parked.Count > 0 ? TakeFirst() : MapWidgets.Add(parent, template).Need<T>();
        m_laid[(x, y)] = part;
        part.Object.SetActive(true);
        part.SetPos(x, y);
        return part;
    }

    public void Park(int x, int y)
    {
        if (!m_laid.Remove((x, y), out var part))
            return;
        part.Object.SetActive(false);
        m_parked[(x, y)] = part;
    }

    public void ParkOutside(int minX, int maxX, int minY, int maxY)
    {
        foreach (var (cell, part) in m_laid)
            if (!part.IsVisible(minX, maxX, minY, maxY))
                Park(cell.X, cell.Y);
    }

    public void ParkAll() => ParkOutside(0, -1, 0, -1);

    private T TakeFirst()
    {
        var (_, part) = m_parked.GetAt(0);
        m_parked.RemoveAt(0);
        return part;
    }
}
