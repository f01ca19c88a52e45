using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// A rectangle of the widget tree: a widget or a panel. It stands where its object stands, or its edges are tied to the
/// parent's (see <see cref="Left"/>). Reading a size or corner settles what has changed first, so it is always right.
/// </summary>
public abstract partial class LayoutBox : Component
{
    private const int MinSize = 2;

    private LayoutBox? _parentBox;
    private bool _parentKnown;
    private int? _assignedWidth;
    private int? _assignedHeight;
    private int _width = 100;
    private int _height = 100;
    private int _grow;

    /// <summary>The width in units; never below 2.</summary>
    public int Width
    {
        get
        {
            UpdateLayout();
            return _width;
        }
        set => GiveSize(value, null);
    }

    public int Height
    {
        get
        {
            UpdateLayout();
            return _height;
        }
        set => GiveSize(null, value);
    }

    /// <summary>This child's share of the room that a row or column has left; 0 keeps its own size.</summary>
    public int Grow
    {
        get => _grow;
        set
        {
            if (Replace(ref _grow, value))
                ParentGroup?.ContentChanged();
        }
    }

    /// <summary>The nearest rectangle above this one.</summary>
    [NotInTemplate]
    public LayoutBox? ParentBox
    {
        get
        {
            if (!_parentKnown)
            {
                _parentBox = Object.Parent is { } parent ? parent.GetComponentInParent<LayoutBox>() : null;
                _parentKnown = true;
            }
            return _parentBox;
        }
    }

    /// <summary>The rectangle in the object's own space.</summary>
    public virtual Rect LocalRect
    {
        get
        {
            UpdateLayout();
            var pivot = PivotOffset;
            return new Rect(-pivot.X * _width, -pivot.Y * _height, _width, _height);
        }
    }

    /// <summary>The corners in the world: bottom left, top left, top right, bottom right.</summary>
    public Vector3[] WorldCorners
    {
        get
        {
            var corners = new Vector3[4];
            GetWorldCorners(corners);
            return corners;
        }
    }

    /// <summary>
    /// What the edges of the children are tied to; in a scrolled panel that stays where the content lies.
    /// </summary>
    internal virtual Rect ContentRect => LocalRect;

    /// <summary>Where the rectangle's own point stands in it: from (0, 0) at the lower left to (1, 1).</summary>
    internal virtual Vector2 PivotOffset => new(0.5f, 0.5f);

    /// <summary>Where the layout has put the object: without what only moves it for a while.</summary>
    internal virtual Vector2 LayoutPosition
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set => Transform.LocalPosition = new Vector3(value, Transform.LocalPosition.Z);
    }

    internal bool NeedsLayout { get; private set; }

    private protected bool IsUpdatingLayout { get; private set; }

    /// <summary>The size as it stands, for layout code that settles by itself.</summary>
    internal int RawWidth => _width;

    internal int RawHeight => _height;

    /// <summary>The width that the row or column above gives this child; null leaves it its own.</summary>
    internal int? AssignedWidth
    {
        get => _assignedWidth;
        set => Assign(ref _assignedWidth, value);
    }

    internal int? AssignedHeight
    {
        get => _assignedHeight;
        set => Assign(ref _assignedHeight, value);
    }

    /// <summary>The column above has some width: what has none of its own takes it.</summary>
    internal virtual void OfferWidth(int? width) => AssignedWidth = null;

    /// <summary>True from the first hook on. What is set before belongs to the template or copy.</summary>
    private protected bool IsReady { get; private set; }

    /// <summary>The row, column or grid that places this child.</summary>
    private protected LayoutGroup? ParentGroup =>
        IsReady && ParentBox is LayoutGroup a && ReferenceEquals(a.Object, Object.Parent)
            && !a.IsOutOfFlow(this) ? a : null;

    public void GetLocalCorners(Span<Vector3> corners)
    {
        var r = LocalRect;
        corners[0] = new Vector3(r.X, r.Y, 0);
        corners[1] = new Vector3(r.X, r.Top, 0);
        corners[2] = new Vector3(r.Right, r.Top, 0);
        corners[3] = new Vector3(r.Right, r.Y, 0);
    }

    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        var toWorld = Transform.LocalToWorld;
        for (var i = 0; i < 4; i++)
            corners[i] = Vector3.Transform(corners[i], toWorld);
    }

    /// <summary>Brings the rectangle and those above it up to date at once.</summary>
    public void UpdateLayout()
    {
        if (WidgetLayout.NeedsUpdate)
            UpdateWithParents();
    }

    /// <summary>Moves and sizes the rectangle within its parent's space.</summary>
    public void SetRect(float left, float bottom, float width, float height)
    {
        GiveSize((int)MathF.Round(width), (int)MathF.Round(height));
        LayoutPosition = new Vector2(left, bottom) + PivotOffset * new Vector2(_width, _height);
    }

    internal void UpdateWithParents()
    {
        if (IsUpdatingLayout)
            return;
        IsUpdatingLayout = true;
        ParentBox?.UpdateWithParents();
        if (NeedsLayout || (IsFollowed && HasMovedTarget))
        {
            NeedsLayout = false;
            Arrange();
        }
        IsUpdatingLayout = false;
    }

    /// <summary>Has it placed anew, after a change that it can't notice, as of its scale.</summary>
    public void InvalidateLayout()
    {
        if (NeedsLayout || !IsReady || IsDestroyed)
            return;
        NeedsLayout = true;
        WidgetLayout.Current.Add(this);
    }

    /// <summary>Finds the rectangle's size and place from its ties and content.</summary>
    private protected virtual void Arrange()
    {
        // What is scaled away keeps the place that it needs when it comes back.
        var scale = Transform.LocalScale is var s && s != Vector3.Zero ? s : Vector3.One;
        var (left, right, center) = HorizontalEdges();
        var (bottom, top, middle) = VerticalEdges();
        var width = _assignedWidth ?? (left is { } l && right is { } r ? Whole(r - l, scale.X) : _width);
        var height = _assignedHeight ?? (bottom is { } b && top is { } t ? Whole(t - b, scale.Y) : _height);
        (width, height) = FitContent(width, height);
        Resize(width, height);

        var place = LayoutPosition;
        var pivot = PivotOffset;
        place.X = Along(place.X, left, right, center, pivot.X, _width * scale.X, horizontal: true);
        place.Y = Along(place.Y, bottom, top, middle, pivot.Y, _height * scale.Y, horizontal: false);
        LayoutPosition = place;
        Follow();
        ParentGroup?.ContentChanged();

        static int Whole(float units, float scale) => (int)MathF.Round(units / (scale == 0 ? 1 : scale));

        float Along(float free, float? low, float? high, float? middle, float pivot, float size, bool horizontal)
        {
            if (low is { } a)
                return a + pivot * size;
            if (high is { } z)
                return z - (1 - pivot) * size;
            if (middle is not { } m)
                return free;
            // Whole units from the parent's edge, whose own place may be a half one.
            var edge = EdgeOf(0, horizontal);
            return edge + MathF.Round(m - size / 2 - edge) + pivot * size;
        }
    }

    /// <summary>The size that the content asks for on the sides that nothing ties.</summary>
    private protected virtual (int Width, int Height) FitContent(int width, int height) => (width, height);

    /// <summary>A template or copy gives a size of its own.</summary>
    private protected virtual void OnSizeGiven(bool width)
    {
    }

    private protected virtual void OnResized()
    {
    }

    private protected virtual void OnChildResized()
    {
    }

    /// <summary>Gives the rectangle another size now and tells what depends on it.</summary>
    internal bool Resize(int width, int height)
    {
        (width, height) = (Math.Max(width, MinSize), Math.Max(height, MinSize));
        if ((width, height) == (_width, _height))
            return false;
        (_width, _height) = (width, height);
        OnResized();
        NotifyShapeChanged();
        if (IsReady)
            ParentBox?.OnChildResized();
        return true;
    }

    private protected void NotifyShapeChanged()
    {
        ShapeVersion++;
        foreach (var child in Object.ChildList)
            if (child.GetComponent<LayoutBox>() is { FollowsParent: true } box)
                box.InvalidateLayout();
        ParentGroup?.ContentChanged();
    }

    protected internal override void OnCreated()
    {
        IsReady = true;
        foreach (var child in Object.ChildList)
            ForgetParent(child);
        InvalidateLayout();
    }

    protected internal override void OnParentChanged()
    {
        _parentKnown = false;
        if (FollowsParent)
            InvalidateLayout();
    }

    /// <summary>Sets a value, and tells whether it is another one.</summary>
    private protected static bool Replace<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        return true;
    }

    private static void ForgetParent(SceneObject o)
    {
        if (o.GetComponent<LayoutBox>() is { } box)
            box._parentKnown = false;
        else
            foreach (var child in o.ChildList)
                ForgetParent(child);
    }

    private void Assign<T>(ref T field, T value)
    {
        if (Replace(ref field, value))
            InvalidateLayout();
    }

    private void GiveSize(int? width, int? height)
    {
        if (!IsReady)
            (_width, _height) = (Math.Max(width ?? _width, MinSize), Math.Max(height ?? _height, MinSize));
        if (width != null)
            OnSizeGiven(width: true);
        if (height != null)
            OnSizeGiven(width: false);
        if (IsReady && Resize(width ?? _width, height ?? _height))
            InvalidateLayout();
    }
}
