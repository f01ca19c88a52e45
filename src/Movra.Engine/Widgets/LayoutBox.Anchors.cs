using System.Numerics;

namespace Movra.Engine.Widgets;

public abstract partial class LayoutBox
{
    private Anchor _leftAnchor;
    private Anchor _rightAnchor;
    private Anchor _topAnchor;
    private Anchor _bottomAnchor;
    private int? _center;
    private int? _middle;
    private SceneObject? _anchorTo;
    private int _targetVersion;

    /// <summary>
    /// The distance of the left edge from the parent's left edge, in whole units; null leaves the edge free. The other
    /// edges work the same way: a larger value lies further inside the parent.
    /// </summary>
    public int? Left
    {
        get => _leftAnchor.Inset;
        set => Assign(ref _leftAnchor, _leftAnchor with { Inset = value });
    }

    public int? Right
    {
        get => _rightAnchor.Inset;
        set => Assign(ref _rightAnchor, _rightAnchor with { Inset = value });
    }

    public int? Top
    {
        get => _topAnchor.Inset;
        set => Assign(ref _topAnchor, _topAnchor with { Inset = value });
    }

    public int? Bottom
    {
        get => _bottomAnchor.Inset;
        set => Assign(ref _bottomAnchor, _bottomAnchor with { Inset = value });
    }

    /// <summary>
    /// How far this rectangle's centre lies to the right of the parent's centre; ignored if the left or right edge is
    /// anchored.
    /// </summary>
    public int? Center
    {
        get => _center;
        set
        {
            _center = value;
            InvalidateLayout();
        }
    }

    /// <summary>
    /// How far this rectangle's centre lies above the parent's centre; ignored if the top or bottom edge is anchored.
    /// </summary>
    public int? Middle
    {
        get => _middle;
        set
        {
            _middle = value;
            InvalidateLayout();
        }
    }

    /// <summary>The object that the rectangle is anchored to instead of its parent.</summary>
    public SceneObject? AnchorTo
    {
        get => _anchorTo;
        set
        {
            _anchorTo = value;
            InvalidateLayout();
        }
    }

    /// <summary>The object that the left edge is anchored to; null for <see cref="AnchorTo"/> or the parent.</summary>
    public SceneObject? LeftTo
    {
        get => _leftAnchor.Target;
        set => Assign(ref _leftAnchor, _leftAnchor with { Target = value });
    }

    public SceneObject? RightTo
    {
        get => _rightAnchor.Target;
        set => Assign(ref _rightAnchor, _rightAnchor with { Target = value });
    }

    public SceneObject? TopTo
    {
        get => _topAnchor.Target;
        set => Assign(ref _topAnchor, _topAnchor with { Target = value });
    }

    public SceneObject? BottomTo
    {
        get => _bottomAnchor.Target;
        set => Assign(ref _bottomAnchor, _bottomAnchor with { Target = value });
    }

    /// <summary>
    /// The point of the target that the left edge is anchored to, from 0 (the target's left edge, the default) to 1
    /// (its right edge). For example, <c>LeftTo="icon" LeftAt="1" Left="8"</c> begins 8 units to the right of the icon.
    /// </summary>
    public float? LeftAt
    {
        get => _leftAnchor.Fraction;
        set => Assign(ref _leftAnchor, _leftAnchor with { Fraction = value });
    }

    public float? RightAt
    {
        get => _rightAnchor.Fraction;
        set => Assign(ref _rightAnchor, _rightAnchor with { Fraction = value });
    }

    /// <summary>
    /// The point of the target that the top edge is anchored to, from 0 (the target's bottom) to 1 (its top, the
    /// default).
    /// </summary>
    public float? TopAt
    {
        get => _topAnchor.Fraction;
        set => Assign(ref _topAnchor, _topAnchor with { Fraction = value });
    }

    public float? BottomAt
    {
        get => _bottomAnchor.Fraction;
        set => Assign(ref _bottomAnchor, _bottomAnchor with { Fraction = value });
    }

    /// <summary>Whether this rectangle's layout depends on its parent's size.</summary>
    internal virtual bool DependsOnParent => HasHorizontalAnchor || HasVerticalAnchor;

    internal bool HasHorizontalAnchor => (_leftAnchor.Inset ?? _rightAnchor.Inset ?? _center).HasValue;

    internal bool HasVerticalAnchor => (_topAnchor.Inset ?? _bottomAnchor.Inset ?? _middle).HasValue;

    internal bool IsWidthConstrained =>
        _assignedWidth.HasValue || (_leftAnchor.Inset.HasValue && _rightAnchor.Inset.HasValue);

    internal bool IsHeightConstrained =>
        _assignedHeight.HasValue || (_topAnchor.Inset.HasValue && _bottomAnchor.Inset.HasValue);

    /// <summary>
    /// Whether the rectangle is anchored to anything but its direct parent. Such targets are checked for changes in
    /// each frame.
    /// </summary>
    internal bool HasExternalAnchors => DependsOnParent
        && (_anchorTo != null || _leftAnchor.Target != null || _rightAnchor.Target != null || _topAnchor.Target != null
            || _bottomAnchor.Target != null
            || (ParentBox is { } parent && !ReferenceEquals(parent.Object, Object.Parent)));

    /// <summary>
    /// Returns the x coordinates of the left edge, right edge and centre in the parent object's space; null for those
    /// that aren't anchored.
    /// </summary>
    private protected virtual (float? Left, float? Right, float? Center) GetHorizontalEdges()
    {
        float? left = _leftAnchor.Inset is { } l ? FindTargetCoordinate(_leftAnchor, 0, horizontal: true) + l : null;
        float? right = _rightAnchor.Inset is { } r ? FindTargetCoordinate(_rightAnchor, 1, horizontal: true) - r : null;
        float? center = _center is { } c && left is null && right is null
            ? FindTargetCoordinate(default, 0.5f, horizontal: true) + c
            : null;
        return (left, right, center);
    }

    private protected virtual (float? Bottom, float? Top, float? Middle) GetVerticalEdges()
    {
        float? bottom = _bottomAnchor.Inset is { } b
            ? FindTargetCoordinate(_bottomAnchor, 0, horizontal: false) + b : null;
        float? top = _topAnchor.Inset is { } t ? FindTargetCoordinate(_topAnchor, 1, horizontal: false) - t : null;
        float? middle = _middle is { } m && bottom is null && top is null
            ? FindTargetCoordinate(default, 0.5f, horizontal: false) + m
            : null;
        return (bottom, top, middle);
    }

    internal bool IsTracked { get; set; }

    /// <summary>
    /// Whether an object that this rectangle is anchored to has moved or changed its size since the last layout.
    /// </summary>
    internal bool HasMovedTarget => ComputeTargetVersion() != _targetVersion;

    private void TrackTargets()
    {
        if (!HasExternalAnchors)
            return;
        _targetVersion = ComputeTargetVersion();
        if (IsTracked)
            return;
        IsTracked = true;
        WidgetLayout.Current.Track(this);
    }

    private int ComputeTargetVersion()
    {
        var version = Object.Parent is { } parent ? parent.Transform.Version : 0;
        AddVersion(_anchorTo);
        AddVersion(_leftAnchor.Target);
        AddVersion(_rightAnchor.Target);
        AddVersion(_topAnchor.Target);
        AddVersion(_bottomAnchor.Target);
        for (var o = Object.Parent; o is not null && ParentBox is { } box
            && !ReferenceEquals(o, box.Object); o = o.Parent)
            version = version * 31 + o.Transform.Version;
        if (ParentBox is { } parentBox)
            version = version * 31 + parentBox.ShapeVersion;
        return version;

        void AddVersion(SceneObject? target)
        {
            if (target == null)
                return;
            version = version * 31 + target.Transform.Version;
            if (target.GetComponent<LayoutBox>() is { } box)
                version = version * 31 + box.ShapeVersion;
        }
    }

    /// <summary>Incremented whenever the size or pivot changes.</summary>
    internal int ShapeVersion { get; private set; }

    /// <summary>
    /// Returns the coordinate of a point on the rectangle that this one is anchored to. <paramref name="fraction"/>
    /// ranges from 0 (left or bottom edge) to 1 (right or top edge).
    /// </summary>
    private protected float FindAnchorCoordinate(float fraction, bool horizontal) =>
        FindTargetCoordinate(default, fraction, horizontal);

    private float FindTargetCoordinate(in Anchor anchor, float defaultFraction, bool horizontal)
    {
        var fraction = anchor.Fraction ?? defaultFraction;
        var target = anchor.Target != null ? anchor.Target : _anchorTo;
        var box = target != null ? target.GetComponent<LayoutBox>() : ParentBox;
        if (box is null)
            return target != null && Object.Parent is { } space
                ? SelectAxis(space.Transform.InverseTransformPoint(target.Transform.Position))
                : 0;
        if (!ReferenceEquals(box, ParentBox))
            box.UpdateWithParents();
        var r = box.ContentRect;
        // Rounds to a whole number of units from the target's edge. The centre isn't rounded, because it lies on half a
        // unit if the target's size is odd.
        var point = fraction == 0.5f ? new Vector3(r.Center, 0)
            : new Vector3(r.X + MathF.Round(r.Width * fraction), r.Y + MathF.Round(r.Height * fraction), 0);
        if (!ReferenceEquals(box.Object, Object.Parent))
        {
            point = box.Transform.TransformPoint(point);
            if (Object.Parent is { } parent)
                point = parent.Transform.InverseTransformPoint(point);
            // Removes the rounding errors of the conversion to world space and back.
            point = new Vector3(MathF.Round(point.X, 2), MathF.Round(point.Y, 2), 0);
        }
        return SelectAxis(point);

        float SelectAxis(Vector3 v) => horizontal ? v.X : v.Y;
    }

    private record struct Anchor(int? Inset, SceneObject? Target, float? Fraction);
}
