namespace Movra.Game;

/// <summary>One rising text. It stays on its widget while that waits in the pool.</summary>
public sealed class FlowObject : Component
{
    private const float MinScale = 0.001f;

    /// <summary>Between a text and the edge of the window.</summary>
    private const float Air = 12;

    /// <summary>Before the bars of the units.</summary>
    private const int Depth = 100;

    /// <summary>A text wider than this would be taken for another unit's if it stepped aside.</summary>
    private const float Wide = 90;

    /// <summary>
    /// Where it may begin while the texts of other units are in its way, in its own widths and heights.
    /// </summary>
    private static readonly Vector3[] s_places =
        [Vector3.Zero, new(1, 0, 0), new(-1, 0, 0), new(0, 1, 0), new(1, 1, 0), new(-1, 1, 0), new(0, 2, 0),
            new(0, 3, 0), new(0, 4, 0)];

    private FlowTextController m_owner = null!;
    private List<Label> m_labels = [];
    private Label m_label = null!;
    private Color m_initColor;
    private Vector3? m_startPos;

    public double born_time { get; private set; }

    public void Init(FlowTextController owner, string text, string color, int fontSize, double bornTime)
    {
        m_owner = owner;
        m_label.Text = text;
        foreach (var label in m_labels)
            (label.Color, label.FontSize, label.Alpha) =
                (color == "" ? m_initColor : XColorTable.NameToColor(color), fontSize, 0);
        born_time = bornTime;
        m_startPos = null;
        // It waits unseen at its full size, for which its letters are drawn.
        Object.SetScale(1);
    }

    /// <summary>
    /// Shows it at an offset from where it began, but not below a height. Words wait until there is room for them.
    /// </summary>
    /// <param name="origin">Where it begins, in the world of the widgets.</param>
    /// <returns>The height of its top.</returns>
    public float Show(Vector3 origin, Vector3 offset, float scale, float alpha, float floor)
    {
        if ((m_startPos ?? Apart(Inside(Transform.Parent!.InverseTransformPoint(origin)), offset)) is not { } start)
        {
            born_time = Time.Now;
            return floor;
        }
        start.Y = Math.Max(start.Y, floor - offset.Y);
        m_startPos = start;
        Transform.LocalPosition = start + offset;
        Object.SetScale(Math.Max(scale, MinScale));
        foreach (var label in m_labels)
            label.Alpha = alpha;
        return start.Y + offset.Y + scale * m_label.Height;
    }

    private Vector3? Apart(Vector3 start, Vector3 offset)
    {
        var size = new Vector3(m_label.Width, m_label.Height, 0);
        foreach (var step in s_places)
        {
            var place = Inside(start + step * size);
            if ((step.X == 0 || size.X < Wide)
                && !HudMgr.instance.flowTexts.Exists(other => other.IsInWay(this, place + offset)))
                return place;
        }
        return size.X < Wide ? start : null;
    }

    /// <summary>Those of its own unit make way by themselves.</summary>
    private bool IsInWay(FlowObject text, Vector3 place)
    {
        var way = Vector3.Abs(place - Transform.LocalPosition);
        return m_owner != text.m_owner && m_startPos is not null
            && way.X < (m_label.Width + text.m_label.Width) / 2 && way.Y < (m_label.Height + text.m_label.Height) / 2;
    }

    /// <summary>A long text of a unit at the edge would be cut off there.</summary>
    private Vector3 Inside(Vector3 start)
    {
        var max = Math.Max(0, UIMgr.desktopFullSize.X / 2 - Air - m_label.Width / 2);
        return start with { X = Math.Clamp(start.X, -max, max) };
    }

    protected override void OnCreated()
    {
        m_labels = Object.GetComponentsInChildren<Label>();
        m_label = m_labels.Find(static label => label.Object.Name == "val") ?? m_labels[0];
        m_initColor = m_label.Color;
        WidgetTree.AddDepth(Object, Depth);
    }
}
