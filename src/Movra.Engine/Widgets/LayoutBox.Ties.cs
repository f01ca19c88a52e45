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
    private int _foreignVersion;

    /// <summary>
    /// How far the left edge lies inside the parent's left edge, in whole units; null leaves it free. The other edges
    /// work alike: more is further inside. An edge that has a value follows its target.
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

    /// <summary>How far the centre lies to the right of the target's centre line.</summary>
    public int? Center
    {
        get => _center;
        set
        {
            _center = value;
            InvalidateLayout();
        }
    }

    /// <summary>How far the middle lies above the target's.</summary>
    public int? Middle
    {
        get => _middle;
        set
        {
            _middle = value;
            InvalidateLayout();
        }
    }

    /// <summary>The object that the edges are tied to in place of the parent.</summary>
    public SceneObject? AnchorTo
    {
        get => _anchorTo;
        set
        {
            _anchorTo = value;
            InvalidateLayout();
        }
    }

    /// <summary>The object that only the left edge is tied to.</summary>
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
    /// The point of the target that the left edge is tied to: 0 its left edge, 1 its right edge; null the same edge.
    /// With <c>LeftTo="icon" LeftAt="1" Left="8"</c> it begins 8 units to the right of the icon.
    /// </summary>
    public float? LeftAt
    {
        get => _leftAnchor.At;
        set => Assign(ref _leftAnchor, _leftAnchor with { At = value });
    }

    public float? RightAt
    {
        get => _rightAnchor.At;
        set => Assign(ref _rightAnchor, _rightAnchor with { At = value });
    }

    /// <summary>As <see cref="LeftAt"/>, from 0 at the target's bottom to 1 at its top.</summary>
    public float? TopAt
    {
        get => _topAnchor.At;
        set => Assign(ref _topAnchor, _topAnchor with { At = value });
    }

    public float? BottomAt
    {
        get => _bottomAnchor.At;
        set => Assign(ref _bottomAnchor, _bottomAnchor with { At = value });
    }

    /// <summary>True when the parent's size matters to this rectangle.</summary>
    internal virtual bool FollowsParent => HasHorizontalAnchor || HasVerticalAnchor;

    internal bool HasHorizontalAnchor => (_leftAnchor.Inset ?? _rightAnchor.Inset ?? _center).HasValue;

    internal bool HasVerticalAnchor => (_topAnchor.Inset ?? _bottomAnchor.Inset ?? _middle).HasValue;

    internal bool IsWidthConstrained =>
        _assignedWidth.HasValue || (_leftAnchor.Inset.HasValue && _rightAnchor.Inset.HasValue);

    internal bool IsHeightConstrained =>
        _assignedHeight.HasValue || (_topAnchor.Inset.HasValue && _bottomAnchor.Inset.HasValue);

    /// <summary>True when something other than the parent's size decides: such ties are looked at each frame.</summary>
    internal bool HasExternalAnchors => FollowsParent
        && (_anchorTo != null || _leftAnchor.Target != null || _rightAnchor.Target != null || _topAnchor.Target != null
            || _bottomAnchor.Target != null
            || (ParentBox is { } parent && !ReferenceEquals(parent.Object, Object.Parent)));

    /// <summary>The tied edges across in the parent object's space; null where an edge is free.</summary>
    private protected virtual (float? Left, float? Right, float? Center) HorizontalEdges()
    {
        float? left = _leftAnchor.Inset is { } l ? Along(_leftAnchor, 0, horizontal: true) + l : null;
        float? right = _rightAnchor.Inset is { } r ? Along(_rightAnchor, 1, horizontal: true) - r : null;
        float? center = _center is { } c && left is null && right is null
            ? Along(default, 0.5f, horizontal: true) + c
            : null;
        return (left, right, center);
    }

    private protected virtual (float? Bottom, float? Top, float? Middle) VerticalEdges()
    {
        float? bottom = _bottomAnchor.Inset is { } b ? Along(_bottomAnchor, 0, horizontal: false) + b : null;
        float? top = _topAnchor.Inset is { } t ? Along(_topAnchor, 1, horizontal: false) - t : null;
        float? middle = _middle is { } m && bottom is null && top is null
            ? Along(default, 0.5f, horizontal: false) + m
            : null;
        return (bottom, top, middle);
    }

    internal bool IsFollowed { get; set; }

    /// <summary>Something that a tie leads to has moved since the last layout.</summary>
    internal bool HasMovedTarget => ForeignVersion() != _foreignVersion;

    private void Follow()
    {
        if (!HasExternalAnchors)
            return;
        _foreignVersion = ForeignVersion();
        if (IsFollowed)
            return;
        IsFollowed = true;
        WidgetLayout.Current.Follow(this);
    }

    private int ForeignVersion()
    {
        var version = Object.Parent is { } parent ? parent.Transform.Version : 0;
        Add(_anchorTo);
        Add(_leftAnchor.Target);
        Add(_rightAnchor.Target);
        Add(_topAnchor.Target);
        Add(_bottomAnchor.Target);
        for (var o = Object.Parent; o is not null && ParentBox is { } box
            && !ReferenceEquals(o, box.Object); o = o.Parent)
            version = version * 31 + o.Transform.Version;
        if (ParentBox is { } above)
            version = version * 31 + above.ShapeVersion;
        return version;

        void Add(SceneObject? target)
        {
            if (target == null)
                return;
            version = version * 31 + target.Transform.Version;
            if (target.GetComponent<LayoutBox>() is { } box)
                version = version * 31 + box.ShapeVersion;
        }
    }

    /// <summary>Rises with each change of size or pivot.</summary>
    internal int ShapeVersion { get; private set; }

    /// <summary>A point of the parent's rectangle, from 0 at its lower or left edge to 1.</summary>
    private protected float EdgeOf(float at, bool horizontal) => Along(default, at, horizontal);

    private float Along(in Anchor anchor, float sameEdge, bool horizontal)
    {
        var at = anchor.At ?? sameEdge;
        var target = anchor.Target != null ? anchor.Target : _anchorTo;
        var box = target != null ? target.GetComponent<LayoutBox>() : ParentBox;
        if (box is null)
            return target != null && Object.Parent is { } space
                ? Component(space.Transform.InverseTransformPoint(target.Transform.Position))
                : 0;
        if (!ReferenceEquals(box, ParentBox))
            box.UpdateWithParents();
        var r = box.ContentRect;
        // Whole units from the target's own edge; the middle of an odd width is none.
        var point = at == 0.5f ? new Vector3(r.Center, 0)
            : new Vector3(r.X + MathF.Round(r.Width * at), r.Y + MathF.Round(r.Height * at), 0);
        if (!ReferenceEquals(box.Object, Object.Parent))
        {
            point = box.Transform.TransformPoint(point);
            if (Object.Parent is { } parent)
                point = parent.Transform.InverseTransformPoint(point);
            // The way through the world's small numbers costs some digits.
            point = new Vector3(MathF.Round(point.X, 2), MathF.Round(point.Y, 2), 0);
        }
        return Component(point);

        float Component(Vector3 v) => horizontal ? v.X : v.Y;
    }

    private record struct Anchor(int? Inset, SceneObject? Target, float? At);
}
