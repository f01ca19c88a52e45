namespace Movra.Game;

/// <summary>
/// Draws all <see cref="Line"/> components of an object and its children as one beam between two other objects. A
/// default instance draws nothing.
/// </summary>
internal readonly struct Beams(SceneObject? root)
{
    private readonly List<Line>? m_lines = root != null ? root.GetComponentsInChildren<Line>() : null;

    private ReadOnlySpan<Line> Lines => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_lines);

    public void Connect(SceneObject? from, SceneObject? to)
    {
        if (from == null || to == null)
            return;
        foreach (var line in Lines)
        {
            line.IsLocal = false;
            line.Set(from.GetPosition(), to.GetPosition());
        }
    }

    public void Tint(Color start, Color end)
    {
        foreach (var line in Lines)
            (line.StartColor, line.EndColor) = (start, end);
    }

    public void Clear()
    {
        foreach (var line in Lines)
            line.Points.Clear();
    }
}
