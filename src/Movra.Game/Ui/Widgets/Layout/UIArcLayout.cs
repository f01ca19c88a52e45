namespace Movra.Game;

/// <summary>Arranges the child widgets of an object along an arc.</summary>
public class UIArcLayout : Component
{
    /// <summary>The square root of 1/2.</summary>
    public const float GH1_2 = 0.707f;

    public Vector2 m_center_point { get; set; }

    /// <summary>The point in the middle of the arc, not the centre of its circle.</summary>
    public Vector2 m_anchor_point { get; set; }

    public float m_x_padding { get; set; }

    public float m_y_padding { get; set; }

    /// <summary>Does nothing, because this layout doesn't create widgets. <see cref="XArcList"/> does.</summary>
    public void Resize(int count)
    {
    }

    public void Repostion()
    {
        if (Object.GetComponent<Widget>() is { } widget)
            Repostion(widget, m_center_point, m_anchor_point, m_x_padding, m_y_padding);
    }

    /// <summary>Arranges the active children of a widget along an arc.</summary>
    public static void Repostion(Widget parent, Vector2 center, Vector2 anchor, float x_padding, float y_padding)
    {
        var widgets = GetAllChildUIWidger(parent);
        var points = GetLayoutPoint(center, anchor, widgets.Count, x_padding, y_padding);
        for (var i = 0; i < widgets.Count; i++)
            widgets[i].Transform.LocalPosition = new Vector3(points[i] + widgets[i].Nudge, 0);
    }

    /// <inheritdoc cref="UIGridEx.ActiveWidgets"/>
    public static List<Widget> GetAllChildUIWidger(Widget parent) => UIGridEx.ActiveWidgets(parent);

    /// <summary>
    /// Returns points on an arc around a centre, at equal angles. The anchor is the middle of the arc.
    /// </summary>
    public static List<Vector2> GetLayoutPoint(Vector2 center, Vector2 anchor, int count, float x_padding,
        float y_padding)
    {
        if (count < 2)
            return count == 1 ? [anchor] : [];
        var spread = new Vector2(x_padding, y_padding) * (count == 2 ? GH1_2 : count * 0.5f);
        var (from, to) = (new Vector3(anchor - spread - center, 0), new Vector3(anchor + spread - center, 0));
        var points = new List<Vector2>(count);
        for (var i = 0; i < count; i++)
        {
            var point = Vectors.Slerp(from, to, i / (count - 1f));
            points.Add(center + new Vector2(point.X, point.Y));
        }
        return points;
    }
}
