namespace Movra.Game;

/// <summary>The parts of one template that lie on the map, by cell, and those that wait to be used again.</summary>
internal sealed class MapPool<T>(string template, SceneObject parent) where T : MapPart
{
    private readonly Dictionary<(int X, int Y), T> m_laid = [];
    private readonly Queue<T> m_parked = [];

    public T? this[int x, int y] => m_laid.GetValueOrDefault((x, y));

    /// <summary>The part on a cell; one is laid there if there is none.</summary>
    public T Lay(int x, int y)
    {
        if (m_laid.TryGetValue((x, y), out var part))
            return part;
        m_laid[(x, y)] = part = m_parked.Count > 0 ? m_parked.Dequeue() : MapWidgets.Add(parent, template).GetComponent<T>()!;
        part.Object.SetActive(true);
        part.SetPos(x, y);
        return part;
    }

    public void Park(int x, int y)
    {
        if (!m_laid.Remove((x, y), out var part))
            return;
        part.Object.SetActive(false);
        m_parked.Enqueue(part);
    }

    public void ParkOutside(int minX, int maxX, int minY, int maxY)
    {
        foreach (var (cell, part) in m_laid)
            if (!part.IsVisible(minX, maxX, minY, maxY))
                Park(cell.X, cell.Y);
    }

    public void ParkAll() => ParkOutside(0, -1, 0, -1);
}
