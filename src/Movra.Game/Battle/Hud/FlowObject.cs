namespace Movra.Game;

/// <summary>A text that rises above a unit. This component is pooled and reused together with its widget.</summary>
public sealed class FlowObject : Component
{
    private const float MinScale = 0.001f;

    /// <summary>The margin between a text and the edge of the window.</summary>
    private const float Margin = 12;

    /// <summary>The depth that is added to the text, so that it is drawn in front of the units' bars.</summary>
    private const int Depth = 100;

    /// <summary>
    /// Texts of this width or more aren't moved sideways, because they would seem to belong to another unit.
    /// </summary>
    private const float WideTextWidth = 90;

    /// <summary>
    /// Offsets from the preferred start position, in multiples of the text's width and height. They are tried in turn
    /// until no text of another unit is in the way.
    /// </summary>
    private static readonly Vector3[] s_startOffsets =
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
        // Uses the full size while the text is still invisible, so that its letters are rendered for that size.
        Object.SetScale(1);
    }

    /// <summary>
    /// Shows the text at an offset from its start position, but not below <paramref name="floor"/>. A wide text waits
    /// until there is room for it.
    /// </summary>
    /// <param name="origin">The start position, in the world coordinates of the widgets.</param>
    /// <returns>The height of the text's upper edge, or <paramref name="floor"/> while the text waits.</returns>
    public float UpdateDisplay(Vector3 origin, Vector3 offset, float scale, float alpha, float floor)
    {
        if ((m_startPos ?? FindFreeStart(ClampToWindow(Transform.Parent!.InverseTransformPoint(origin)),
            offset)) is not { } start)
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

    private Vector3? FindFreeStart(Vector3 start, Vector3 offset)
    {
        var size = new Vector3(m_label.Width, m_label.Height, 0);
        foreach (var startOffset in s_startOffsets)
        {
            var candidate = ClampToWindow(start + startOffset * size);
            if ((startOffset.X == 0 || size.X < WideTextWidth)
                && !HudMgr.instance.flowTexts.Exists(other => other.WouldOverlap(this, candidate + offset)))
                return candidate;
        }
        return size.X < WideTextWidth ? start : null;
    }

    /// <summary>
    /// Whether this text would overlap another unit's text if that were at the given position. Texts of the same unit
    /// never count as overlapping, because they push each other up.
    /// </summary>
    private bool WouldOverlap(FlowObject text, Vector3 position)
    {
        var distance = Vector3.Abs(position - Transform.LocalPosition);
        return m_owner != text.m_owner && m_startPos is not null
            && distance.X < (m_label.Width + text.m_label.Width) / 2
            && distance.Y < (m_label.Height + text.m_label.Height) / 2;
    }

    /// <summary>
    /// Moves a start position away from the edge of the window, so that the text isn't cut off there.
    /// </summary>
    private Vector3 ClampToWindow(Vector3 start)
    {
        var max = Math.Max(0, UIMgr.desktopFullSize.X / 2 - Margin - m_label.Width / 2);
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
