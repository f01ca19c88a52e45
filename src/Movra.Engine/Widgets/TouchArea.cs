using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Makes its object touchable. Clicks on an object without an enabled touch area go through to what lies behind. The
/// area covers the object's widget or panel unless it has a size of its own.
/// </summary>
public sealed class TouchArea : Component
{
    private Vector2 _center;
    private Vector2 _size = new(100, 100);
    private LayoutBox? _box;

    /// <summary>The centre of the area, in the object's space.</summary>
    public Vector2 AreaCenter
    {
        get => Area.Center;
        set
        {
            StopAutoSize();
            _center = value;
        }
    }

    public Vector2 AreaSize
    {
        get => new(Area.Width, Area.Height);
        set
        {
            StopAutoSize();
            _size = value;
        }
    }

    /// <summary>
    /// Whether the area follows the size of the widget or panel. Setting a centre or size turns this off.
    /// </summary>
    public bool AutoSize { get; set; } = true;

    /// <summary>
    /// The minimum width and height of an area that follows its widget, so that a small picture is still easy to hit.
    /// </summary>
    public int MinArea { get; set; }

    /// <summary>The touchable rectangle in the object's space.</summary>
    public Rect Area => AutoSize && Box is { } box
        ? ApplyMinArea(box.LocalRect)
        : CreateRect(_center, _size);

    internal int Depth => Box is Widget widget ? widget.Depth : 0;

    private LayoutBox? Box => _box is { IsDestroyed: false } ? _box : _box = Object.GetComponent<LayoutBox>();

    /// <summary>Finds the point in the world where a ray hits the area. Returns false if it misses.</summary>
    internal bool TryHit(in Ray ray, out Vector3 point)
    {
        point = default;
        if (!IsRunning || IsFlat(Transform.LocalToWorld))
            return false;
        var toLocal = Transform.WorldToLocal;
        var origin = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        if (direction.Z == 0)
            return false;
        var local = origin - direction * (origin.Z / direction.Z);
        if (!Area.Contains(new Vector2(local.X, local.Y)))
            return false;
        point = Transform.TransformPoint(local);
        return true;
    }

    private static Rect CreateRect(Vector2 center, Vector2 size) =>
        new(center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y);

    private Rect ApplyMinArea(Rect rect) =>
        MinArea == 0
            ? rect
            : CreateRect(rect.Center, new Vector2(Math.Max(rect.Width, MinArea), Math.Max(rect.Height, MinArea)));

    /// <summary>Whether the object is scaled to nothing or seen from the side, and so can't be touched.</summary>
    private static bool IsFlat(in Matrix4x4 world) => MathF.Abs(world.M11 * world.M22 - world.M12 * world.M21) < 1e-11f;

    protected internal override void OnCreated() => MarkOrderChanged();

    protected internal override void OnDestroyed() => MarkOrderChanged();

    protected internal override void OnParentChanged() => MarkOrderChanged();

    /// <summary>
    /// Stops following the widget's size and keeps the current area, so that the caller can change only its centre or
    /// size.
    /// </summary>
    private void StopAutoSize()
    {
        if (!AutoSize)
            return;
        if (Object is not null && Box is { } box)
        {
            var area = box.LocalRect;
            (_center, _size) = (area.Center, new Vector2(area.Width, area.Height));
        }
        AutoSize = false;
    }

    private void MarkOrderChanged() => Object.GetComponentInParent<Panel>()?.MarkOrderChanged();
}
