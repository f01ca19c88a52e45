using System.Numerics;

namespace Movra.Engine.Widgets;

public abstract partial class Region
{
    private Tie _leftTie;
    private Tie _rightTie;
    private Tie _topTie;
    private Tie _bottomTie;
    private int? _center;
    private int? _middle;
    private SceneObject? _tieTo;
    private int _foreignVersion;

    /// <summary>
    /// How far the left edge lies inside the parent's left edge, in whole units; null leaves it free. The other edges
    /// work alike: more is further inside. An edge that has a value follows its target.
    /// </summary>
    public int? Left
    {
        get => _leftTie.Inset;
        set => Assign(ref _leftTie, _leftTie with { Inset = value });
    }

    public int? Right
    {
        get => _rightTie.Inset;
        set => Assign(ref _rightTie, _rightTie with { Inset = value });
    }

    public int? Top
    {
        get => _topTie.Inset;
        set => Assign(ref _topTie, _topTie with { Inset = value });
    }

    public int? Bottom
    {
        get => _bottomTie.Inset;
        set => Assign(ref _bottomTie, _bottomTie with { Inset = value });
    }

    /// <summary>How far the centre lies to the right of the target's centre line.</summary>
    public int? Center
    {
        get => _center;
        set
        {
            _center = value;
            MarkStale();
        }
    }

    /// <summary>How far the middle lies above the target's.</summary>
    public int? Middle
    {
        get => _middle;
        set
        {
            _middle = value;
            MarkStale();
        }
    }

    /// <summary>The object that the edges are tied to in place of the parent.</summary>
    public SceneObject? TieTo
    {
        get => _tieTo;
        set
        {
            _tieTo = value;
            MarkStale();
        }
    }

    /// <summary>The object that only the left edge is tied to.</summary>
    public SceneObject? LeftTo
    {
        get => _leftTie.Target;
        set => Assign(ref _leftTie, _leftTie with { Target = value });
    }

    public SceneObject? RightTo
    {
        get => _rightTie.Target;
        set => Assign(ref _rightTie, _rightTie with { Target = value });
    }

    public SceneObject? TopTo
    {
        get => _topTie.Target;
        set => Assign(ref _topTie, _topTie with { Target = value });
    }

    public SceneObject? BottomTo
    {
        get => _bottomTie.Target;
        set => Assign(ref _bottomTie, _bottomTie with { Target = value });
    }

    /// <summary>
    /// The point of the target that the left edge is tied to: 0 its left edge, 1 its right edge; null the same edge.
    /// With <c>LeftTo="icon" LeftAt="1" Left="8"</c> it begins 8 units to the right of the icon.
    /// </summary>
    public float? LeftAt
    {
        get => _leftTie.At;
        set => Assign(ref _leftTie, _leftTie with { At = value });
    }

    public float? RightAt
    {
        get => _rightTie.At;
        set => Assign(ref _rightTie, _rightTie with { At = value });
    }

    /// <summary>As <see cref="LeftAt"/>, from 0 at the target's bottom to 1 at its top.</summary>
    public float? TopAt
    {
        get => _topTie.At;
        set => Assign(ref _topTie, _topTie with { At = value });
    }

    public float? BottomAt
    {
        get => _bottomTie.At;
        set => Assign(ref _bottomTie, _bottomTie with { At = value });
    }

    /// <summary>True when the parent's size matters to this rectangle.</summary>
    internal virtual bool FollowsParent => HasHorizontalTie || HasVerticalTie;

    internal bool HasHorizontalTie => (_leftTie.Inset ?? _rightTie.Inset ?? _center).HasValue;

    internal bool HasVerticalTie => (_topTie.Inset ?? _bottomTie.Inset ?? _middle).HasValue;

    internal bool IsWidthTied => _assignedWidth.HasValue || (_leftTie.Inset.HasValue && _rightTie.Inset.HasValue);

    internal bool IsHeightTied => _assignedHeight.HasValue || (_topTie.Inset.HasValue && _bottomTie.Inset.HasValue);

    /// <summary>True when something other than the parent's size decides: such ties are looked at each frame.</summary>
    internal bool HasForeignTies => FollowsParent
        && (_tieTo != null || _leftTie.Target != null || _rightTie.Target != null || _topTie.Target != null
            || _bottomTie.Target != null
            || (ParentRegion is { } parent && !ReferenceEquals(parent.Object, Object.Parent)));

    /// <summary>The tied edges across in the parent object's space; null where an edge is free.</summary>
    private protected virtual (float? Left, float? Right, float? Center) HorizontalEdges()
    {
        float? left = _leftTie.Inset is { } l ? Along(_leftTie, 0, horizontal: true) + l : null;
        float? right = _rightTie.Inset is { } r ? Along(_rightTie, 1, horizontal: true) - r : null;
        float? center = _center is { } c && left is null && right is null
            ? Along(default, 0.5f, horizontal: true) + c
            : null;
        return (left, right, center);
    }

    private protected virtual (float? Bottom, float? Top, float? Middle) VerticalEdges()
    {
        float? bottom = _bottomTie.Inset is { } b ? Along(_bottomTie, 0, horizontal: false) + b : null;
        float? top = _topTie.Inset is { } t ? Along(_topTie, 1, horizontal: false) - t : null;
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
        if (!HasForeignTies)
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
        Add(_tieTo);
        Add(_leftTie.Target);
        Add(_rightTie.Target);
        Add(_topTie.Target);
        Add(_bottomTie.Target);
        for (var o = Object.Parent; o is not null && ParentRegion is { } region
            && !ReferenceEquals(o, region.Object); o = o.Parent)
            version = version * 31 + o.Transform.Version;
        if (ParentRegion is { } above)
            version = version * 31 + above.ShapeVersion;
        return version;

        void Add(SceneObject? target)
        {
            if (target == null)
                return;
            version = version * 31 + target.Transform.Version;
            if (target.GetComponent<Region>() is { } region)
                version = version * 31 + region.ShapeVersion;
        }
    }

    /// <summary>Rises with each change of size or pivot.</summary>
    internal int ShapeVersion { get; private set; }

    /// <summary>A point of the parent's rectangle, from 0 at its lower or left edge to 1.</summary>
    private protected float EdgeOf(float at, bool horizontal) => Along(default, at, horizontal);

    private float Along(in Tie tie, float sameEdge, bool horizontal)
    {
        var at = tie.At ?? sameEdge;
        var target = tie.Target != null ? tie.Target : _tieTo;
        var region = target != null ? target.GetComponent<Region>() : ParentRegion;
        if (region is null)
            return target != null && Object.Parent is { } space
                ? Component(space.Transform.InverseTransformPoint(target.Transform.Position))
                : 0;
        if (!ReferenceEquals(region, ParentRegion))
            region.SettleChain();
        var r = region.ContentRect;
        // Whole units from the target's own edge; the middle of an odd width is none.
        var point = at == 0.5f ? new Vector3(r.Center, 0)
            : new Vector3(r.X + MathF.Round(r.Width * at), r.Y + MathF.Round(r.Height * at), 0);
        if (!ReferenceEquals(region.Object, Object.Parent))
        {
            point = region.Transform.TransformPoint(point);
            if (Object.Parent is { } parent)
                point = parent.Transform.InverseTransformPoint(point);
            // The way through the world's small numbers costs some digits.
            point = new Vector3(MathF.Round(point.X, 2), MathF.Round(point.Y, 2), 0);
        }
        return Component(point);

        float Component(Vector3 v) => horizontal ? v.X : v.Y;
    }

    private record struct Tie(int? Inset, SceneObject? Target, float? At);
}
