using System.Numerics;
using Movra.Engine.Templates;
using Movra.Engine.Tweens;

namespace Movra.Engine.Widgets;

/// <summary>
/// Draws the widgets below it together, can fade them and can cut them off at its edges. Panels are drawn by depth; one
/// below another lies at least as far in front. Without a size of its own it fills its parent.
/// </summary>
[TemplateKind("panel")]
public sealed partial class Panel : LayoutBox, IHasAlpha, IHasSize
{
    /// <summary>The render queue of the first widgets.</summary>
    public const int FirstQueue = 3000;

    private int _depth;
    private float _alpha = 1;
    private bool _clips;
    private Vector2 _clipOffset;
    private Vector2 _clipCenter;

    /// <summary>The place among the panels; higher is further in front.</summary>
    public int Depth
    {
        get => _depth;
        set
        {
            if (_depth == value)
                return;
            _depth = value;
            PanelList.Current.MarkOrderChanged();
        }
    }

    /// <summary>How opaque all of it is. At 0 it still takes clicks.</summary>
    public float Alpha
    {
        get => _alpha;
        set => _alpha = Math.Clamp(value, 0, 1);
    }

    /// <summary>
    /// Set while it goes away: nothing in it or in the panels below it can be touched any more, nor what lies behind.
    /// </summary>
    public bool IsInert { get; set; }

    /// <summary>Shows only what lies within the panel's rectangle.</summary>
    public bool Clips
    {
        get => _clips;
        set => _clips = value;
    }

    /// <summary>The width of the edges along which clipped content fades out.</summary>
    public Vector2 ClipSoftness { get; set; }

    /// <summary>
    /// The rectangle that is shown before any scrolling: centre x and y in the panel's space, width and height.
    /// </summary>
    public Vector4 ClipRegion
    {
        get => new(_clipCenter, Width, Height);
        set
        {
            _clipCenter = new Vector2(value.X, value.Y);
            SetSize((int)value.Z, (int)value.W);
            ReportClipMoved();
        }
    }

    /// <summary>
    /// How far the shown rectangle has moved within the content. To scroll, the panel moves one way and this the other.
    /// </summary>
    public Vector2 ClipOffset
    {
        get => _clipOffset;
        set
        {
            if (_clipOffset == value)
                return;
            _clipOffset = value;
            ReportClipMoved();
        }
    }

    /// <summary>It reaches to the parent's edges where it isn't tied. Setting a width ends that.</summary>
    public bool FillsWidth { get; set; } = true;

    public bool FillsHeight { get; set; } = true;

    /// <summary>Above 0 the panel is as high as its first child, up to this: what is longer scrolls.</summary>
    public int MaxHeight
    {
        get;
        set
        {
            field = value;
            FillsHeight &= value == 0;
            InvalidateLayout();
        }
    }

    /// <summary>The size of what is shown.</summary>
    public Vector2 ViewSize => new(Width, Height);

    /// <summary>Called whenever the shown rectangle moves over the content.</summary>
    [NotInTemplate]
    public Action<Panel>? ClipMoved { get; set; }

    /// <summary>The shown rectangle, in the panel's space.</summary>
    public override Rect LocalRect
    {
        get
        {
            var (width, height) = (Width, Height);
            return new Rect(_clipCenter.X + _clipOffset.X - width / 2f, _clipCenter.Y + _clipOffset.Y - height / 2f,
                width, height);
        }
    }

    internal override Rect ContentRect
    {
        get
        {
            var (width, height) = (Width, Height);
            return new Rect(_clipCenter.X - width / 2f, _clipCenter.Y - height / 2f, width, height);
        }
    }

    internal override Vector2 LayoutPosition
    {
        get => base.LayoutPosition + _clipOffset + _clipCenter;
        set => base.LayoutPosition = value - _clipOffset - _clipCenter;
    }

    /// <summary>Moves the content by some units under the shown rectangle, which stays.</summary>
    public void MoveContent(Vector2 units)
    {
        if (units == Vector2.Zero)
            return;
        Transform.LocalPosition += new Vector3(units, 0);
        ClipOffset -= units;
    }

    /// <summary>
    /// A panel on the object of a widget covers just that, and leaves the object where the widget has it.
    /// </summary>
    private protected override void Arrange()
    {
        if (Object.GetComponent<Widget>() is not { } widget)
        {
            base.Arrange();
            FitToContent();
            return;
        }
        var rect = widget.LocalRect;
        _clipCenter = rect.Center;
        Resize((int)rect.Width, (int)rect.Height);
    }

    private protected override void OnChildResized()
    {
        if (MaxHeight > 0 && !IsUpdatingLayout)
            InvalidateLayout();
    }

    private void FitToContent()
    {
        if (MaxHeight == 0 || Object.ChildCount == 0 || Object.Children[0].GetComponent<LayoutBox>() is not { } content)
            return;
        content.UpdateWithParents();
        if (Resize(RawWidth, Math.Min(content.RawHeight, MaxHeight)))
            base.Arrange();
    }

    private protected override void OnSizeGiven(bool width)
    {
        if (width)
            FillsWidth = false;
        else
            FillsHeight = false;
    }

    private protected override (float? Left, float? Right, float? Center) HorizontalEdges()
    {
        var edges = base.HorizontalEdges();
        return FillsWidth && edges.Center is null && HasRoom
            ? (edges.Left ?? EdgeOf(0, horizontal: true), edges.Right ?? EdgeOf(1, horizontal: true), null)
            : edges;
    }

    private protected override (float? Bottom, float? Top, float? Middle) VerticalEdges()
    {
        var edges = base.VerticalEdges();
        return FillsHeight && edges.Middle is null && HasRoom
            ? (edges.Bottom ?? EdgeOf(0, horizontal: false), edges.Top ?? EdgeOf(1, horizontal: false), null)
            : edges;
    }

    /// <summary>There is a parent to fill; a row or column gives its children their sizes itself.</summary>
    private bool HasRoom => ParentBox is not null && ParentGroup is null;

    internal override void OfferWidth(int? width) =>
        AssignedWidth = FillsWidth && (Left is null || Right is null) ? width : null;

    internal override bool FollowsParent => base.FollowsParent || FillsWidth || FillsHeight;

    private protected override void OnResized() => ReportClipMoved();

    private void SetSize(int width, int height) => (Width, Height) = (width, height);

    private void ReportClipMoved()
    {
        if (IsReady && ClipMoved is { } moved)
            SafeCaller.Call(moved, this, static (m, panel) => m(panel));
    }
}
