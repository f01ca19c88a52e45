namespace Movra.Game;

/// <summary>
/// Base class of components that draw debugging lines in the scene. The lines are updated in every frame.
/// </summary>
public abstract class GizmoDrawer : Component
{
    private const float LineWidth = 0.05f;
    private const int CircleSides = 16;

    private readonly List<Line> m_lines = [];
    private int m_usedCount;

    protected abstract void OnDrawGizmos();

    protected override void OnLateFrame()
    {
        m_usedCount = 0;
        OnDrawGizmos();
        for (var i = 0; i < m_lines.Count; i++)
            m_lines[i].Enabled = i < m_usedCount;
    }

    protected void DrawLine(Vector3 from, Vector3 to, string color)
    {
        if (m_usedCount == m_lines.Count)
            m_lines.Add(new SceneObject("gizmo", Object).AddComponent<Line>());
        var line = m_lines[m_usedCount++];
        line.Set(from, to);
        line.StartWidth = line.EndWidth = LineWidth;
        line.StartColor = line.EndColor = XColorTable.NameToColor(color);
    }

    protected void DrawBox(Vector3 center, Vector3 size, string color)
    {
        // Each bit of a corner's number selects one of the two sides along an axis. An edge connects two corners whose
        // numbers differ in one bit.
        for (var corner = 0; corner < 8; corner++)
            for (var axis = 1; axis < 8; axis *= 2)
                if ((corner & axis) == 0)
                    DrawLine(Corner(corner), Corner(corner | axis), color);

        Vector3 Corner(int n) => center + size * (new Vector3(n & 1, (n >> 1) & 1, n >> 2) - new Vector3(0.5f));
    }

    protected void DrawSphere(Vector3 center, float radius, string color)
    {
        foreach (var (a, b) in new[] { (Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, Vector3.UnitZ),
            (Vector3.UnitZ, Vector3.UnitX) })
            for (var i = 0; i < CircleSides; i++)
                DrawLine(Point(a, b, i), Point(a, b, i + 1), color);

        Vector3 Point(Vector3 a, Vector3 b, int i) =>
            center + (a * float.CosPi(2f * i / CircleSides) + b * float.SinPi(2f * i / CircleSides)) * radius;
    }
}
