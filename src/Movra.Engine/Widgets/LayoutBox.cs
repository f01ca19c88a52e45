using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// A rectangle in the widget tree: a widget or a panel. It lies at its object's position; if edges are anchored (see
/// <see cref="Left"/>), the layout moves the object. Reading the size or corners first updates an outdated layout.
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
        set => SetSize(value, null);
    }

    public int Height
    {
        get
        {
            UpdateLayout();
            return _height;
        }
        set => SetSize(null, value);
    }

    /// <summary>
    /// The weight with which this child shares the remaining space of its row or column; 0 keeps the child's own size.
    /// </summary>
    public int Grow
    {
        get => _grow;
        set
        {
            if (SetIfChanged(ref _grow, value))
                ParentGroup?.OnContentChanged();
        }
    }

    /// <summary>The rectangle of the nearest parent object that has one.</summary>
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
    /// The rectangle that the children's edges are anchored to. In a scrolled panel it moves with the content.
    /// </summary>
    internal virtual Rect ContentRect => LocalRect;

    /// <summary>
    /// The pivot's position within the rectangle, from (0, 0) at the lower left to (1, 1) at the upper right.
    /// </summary>
    internal virtual Vector2 PivotOffset => new(0.5f, 0.5f);

    /// <summary>
    /// The position that the layout has given the object, without temporary shifts such as that of a pressed button.
    /// </summary>
    internal virtual Vector2 LayoutPosition
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set => Transform.LocalPosition = new Vector3(value, Transform.LocalPosition.Z);
    }

    internal bool NeedsLayout { get; private set; }

    private protected bool IsUpdatingLayout { get; private set; }

    /// <summary>The current width, without updating the layout first; for use by layout code.</summary>
    internal int RawWidth => _width;

    internal int RawHeight => _height;

    /// <summary>
    /// The width that the containing row or column gives this child; null keeps the child's own width.
    /// </summary>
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

    /// <summary>
    /// Called by the column or row that contains this child, with the width that the child may adopt; null if there is
    /// none. By default, the child keeps its own width.
    /// </summary>
    internal virtual void OfferWidth(int? width) => AssignedWidth = null;

    /// <summary>
    /// Whether the component has been created. Values that are set earlier come from the template or the copied object.
    /// </summary>
    private protected bool IsReady { get; private set; }

    /// <summary>The row, column or grid that places this child, or null.</summary>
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

    /// <summary>Updates the layout of this rectangle and its parents immediately, if any layout is outdated.</summary>
    public void UpdateLayout()
    {
        if (WidgetLayout.NeedsUpdate)
            UpdateWithParents();
    }

    /// <summary>Sets the rectangle's position and size in its parent's space.</summary>
    public void SetRect(float left, float bottom, float width, float height)
    {
        SetSize((int)MathF.Round(width), (int)MathF.Round(height));
        LayoutPosition = new Vector2(left, bottom) + PivotOffset * new Vector2(_width, _height);
    }

    internal void UpdateWithParents()
    {
        if (IsUpdatingLayout)
            return;
        IsUpdatingLayout = true;
        ParentBox?.UpdateWithParents();
        if (NeedsLayout || (IsTracked && HasMovedTarget))
        {
            NeedsLayout = false;
            Arrange();
        }
        IsUpdatingLayout = false;
    }

    /// <summary>
    /// Marks the layout as outdated. Call this after a change that isn't detected automatically, such as to the
    /// object's scale.
    /// </summary>
    public void InvalidateLayout()
    {
        if (NeedsLayout || !IsReady || IsDestroyed)
            return;
        NeedsLayout = true;
        WidgetLayout.Current.Add(this);
    }

    /// <summary>Computes the rectangle's size and position from its anchors and content.</summary>
    private protected virtual void Arrange()
    {
        // An object that is hidden by a scale of zero is arranged at full size, so that it lies correctly when it is
        // shown again.
        var scale = Transform.LocalScale is var s && s != Vector3.Zero ? s : Vector3.One;
        var (left, right, center) = GetHorizontalEdges();
        var (bottom, top, middle) = GetVerticalEdges();
        var width = _assignedWidth ?? (left is { } l && right is { } r ? ToWholeUnits(r - l, scale.X) : _width);
        var height = _assignedHeight ?? (bottom is { } b && top is { } t ? ToWholeUnits(t - b, scale.Y) : _height);
        (width, height) = FitContent(width, height);
        Resize(width, height);

        var position = LayoutPosition;
        var pivot = PivotOffset;
        position.X = PlaceOnAxis(position.X, left, right, center, pivot.X, _width * scale.X, horizontal: true);
        position.Y = PlaceOnAxis(position.Y, bottom, top, middle, pivot.Y, _height * scale.Y, horizontal: false);
        LayoutPosition = position;
        TrackTargets();
        ParentGroup?.OnContentChanged();

        static int ToWholeUnits(float units, float scale) => (int)MathF.Round(units / (scale == 0 ? 1 : scale));

        float PlaceOnAxis(float current, float? low, float? high, float? middle, float pivot, float size,
            bool horizontal)
        {
            if (low is { } lowEdge)
                return lowEdge + pivot * size;
            if (high is { } highEdge)
                return highEdge - (1 - pivot) * size;
            if (middle is not { } m)
                return current;
            // Rounds the distance from the parent's edge rather than the position, because the edge itself may lie on
            // half a unit.
            var edge = FindAnchorCoordinate(0, horizontal);
            return edge + MathF.Round(m - size / 2 - edge) + pivot * size;
        }
    }

    /// <summary>Adapts the size to the content. By default, returns it unchanged.</summary>
    private protected virtual (int Width, int Height) FitContent(int width, int height) => (width, height);

    /// <summary>
    /// Called when the width (true) or height (false) is set explicitly rather than computed by the layout.
    /// </summary>
    private protected virtual void OnSizeSet(bool isWidth)
    {
    }

    private protected virtual void OnResized()
    {
    }

    private protected virtual void OnChildResized()
    {
    }

    /// <summary>
    /// Changes the size now and notifies the rectangles that depend on it. Returns false if the size is the same.
    /// </summary>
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
        foreach (var child in Object.ChildSpan)
            if (child.GetComponent<LayoutBox>() is { DependsOnParent: true } box)
                box.InvalidateLayout();
        ParentGroup?.OnContentChanged();
    }

    protected internal override void OnCreated()
    {
        IsReady = true;
        foreach (var child in Object.ChildSpan)
            ClearParentCache(child);
        InvalidateLayout();
    }

    protected internal override void OnParentChanged()
    {
        _parentKnown = false;
        if (DependsOnParent)
            InvalidateLayout();
    }

    /// <summary>Sets a field and returns whether its value has changed.</summary>
    private protected static bool SetIfChanged<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        return true;
    }

    private static void ClearParentCache(SceneObject o)
    {
        if (o.GetComponent<LayoutBox>() is { } box)
            box._parentKnown = false;
        else
            foreach (var child in o.ChildSpan)
                ClearParentCache(child);
    }

    private void Assign<T>(ref T field, T value)
    {
        if (SetIfChanged(ref field, value))
            InvalidateLayout();
    }

    private void SetSize(int? width, int? height)
    {
        if (!IsReady)
            (_width, _height) = (Math.Max(width ?? _width, MinSize), Math.Max(height ?? _height, MinSize));
        if (width != null)
            OnSizeSet(isWidth: true);
        if (height != null)
            OnSizeSet(isWidth: false);
        if (IsReady && Resize(width ?? _width, height ?? _height))
            InvalidateLayout();
    }
}
