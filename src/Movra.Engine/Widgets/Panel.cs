using System.Numerics;
using Movra.Engine.Templates;
using Movra.Engine.Tweens;

namespace Movra.Engine.Widgets;

/// <summary>
/// Draws the widgets inside it together, and can fade or clip them. Panels are drawn in the order of their depth, and
/// never behind a panel that contains them. A panel without a size of its own fills its parent.
/// </summary>
[TemplateKind("panel")]
public sealed partial class Panel : LayoutBox, IHasAlpha, IHasSize
{
    /// <summary>The render queue of the first panel's first batch.</summary>
    public const int LowestQueue = 3000;

    private int _depth;
    private float _alpha = 1;
    private bool _clips;
    private Vector2 _clipOffset;
    private Vector2 _clipCenter;

    /// <summary>The panel's drawing order; panels with higher values are further in front.</summary>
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

    /// <summary>The opacity of the whole panel. A panel with an alpha of 0 still receives clicks.</summary>
    public float Alpha
    {
        get => _alpha;
        set => _alpha = Math.Clamp(value, 0, 1);
    }

    /// <summary>
    /// Set while the panel closes. Nothing in it can be touched any more, and touches don't reach what lies behind it.
    /// </summary>
    public bool IsInert { get; set; }

    /// <summary>Whether only the content within the panel's rectangle is shown.</summary>
    public bool Clips
    {
        get => _clips;
        set => _clips = value;
    }

    /// <summary>The width of the border in which clipped content fades out, in units.</summary>
    public Vector2 ClipSoftness { get; set; }

    /// <summary>
    /// The visible rectangle before any scrolling: the centre's x and y in the panel's space, the width and the height.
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
    /// How far the visible rectangle has moved within the content. Scrolling moves the panel one way and this offset
    /// the other way, so the rectangle stays in place on the screen.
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

    /// <summary>
    /// Whether the left and right edges lie at the parent's edges unless they are anchored. Setting a width turns this
    /// off.
    /// </summary>
    public bool FillsWidth { get; set; } = true;

    public bool FillsHeight { get; set; } = true;

    /// <summary>
    /// If above 0, the panel is as high as its first child, up to this height. A taller child can be scrolled.
    /// </summary>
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

    /// <summary>The size of the visible rectangle.</summary>
    public Vector2 ViewSize => new(Width, Height);

    /// <summary>Called whenever the visible rectangle moves over the content or changes its size.</summary>
    [NotInTemplate]
    public Action<Panel>? ClipMoved { get; set; }

    /// <summary>The visible rectangle, in the panel's space.</summary>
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

    /// <summary>Moves the content by a distance in units. The visible rectangle stays in place on the screen.</summary>
    public void MoveContent(Vector2 units)
    {
        if (units == Vector2.Zero)
            return;
        Transform.LocalPosition += new Vector3(units, 0);
        ClipOffset -= units;
    }

    /// <summary>
    /// Computes the panel's rectangle. If its object also has a widget, the panel takes over that widget's rectangle.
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

    private protected override void OnSizeSet(bool isWidth)
    {
        if (isWidth)
            FillsWidth = false;
        else
            FillsHeight = false;
    }

    private protected override (float? Left, float? Right, float? Center) GetHorizontalEdges()
    {
        var edges = base.GetHorizontalEdges();
        return FillsWidth && edges.Center is null && CanFillParent
            ? (edges.Left ?? FindAnchorCoordinate(0, horizontal: true), edges.Right
                ?? FindAnchorCoordinate(1, horizontal: true),
                null)
            : edges;
    }

    private protected override (float? Bottom, float? Top, float? Middle) GetVerticalEdges()
    {
        var edges = base.GetVerticalEdges();
        return FillsHeight && edges.Middle is null && CanFillParent
            ? (edges.Bottom ?? FindAnchorCoordinate(0, horizontal: false), edges.Top
                ?? FindAnchorCoordinate(1, horizontal: false), null)
            : edges;
    }

    /// <summary>Whether the panel can fill its parent. Rows and columns size their children themselves.</summary>
    private bool CanFillParent => ParentBox is not null && ParentGroup is null;

    internal override void OfferWidth(int? width) =>
        AssignedWidth = FillsWidth && (Left is null || Right is null) ? width : null;

    internal override bool DependsOnParent => base.DependsOnParent || FillsWidth || FillsHeight;

    private protected override void OnResized() => ReportClipMoved();

    private void SetSize(int width, int height) => (Width, Height) = (width, height);

    private void ReportClipMoved()
    {
        if (IsReady && ClipMoved is { } moved)
            SafeCaller.Call(moved, this, static (m, panel) => m(panel));
    }
}
