using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>
/// Draws a ribbon behind a blade or another moving object. It reaches from the object to a point above it and fades
/// out.
/// </summary>
[TemplateKind("trail")]
public sealed class Trail : QuadRenderer
{
    private readonly List<(Vector3 Foot, Vector3 Tip, double At)> _points = [];
    private double _now;

    /// <summary>Seconds for which each part of the trail is visible; 0 for no trail.</summary>
    public float Time { get; set; } = 0.3f;

    /// <summary>Width of the trail along the object's up axis, which is the length of a blade.</summary>
    public float Height { get; set; } = 1;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White.WithAlpha(0);

    /// <summary>
    /// Whether only <see cref="Record"/> and <see cref="Refresh"/> update the trail, and not the frames.
    /// </summary>
    public bool IsManual { get; set; }

    /// <summary>Adds the object's current position to the trail.</summary>
    public void Record(double at) =>
        _points.Add((Transform.Position, Transform.TransformPoint(new Vector3(0, Height, 0)), at));

    public void Clear() => _points.Clear();

    /// <summary>Removes the parts of the trail that are too old.</summary>
    public void Refresh(double now)
    {
        _now = now;
        _points.RemoveAll(s => now - s.At > Time);
    }

    protected internal override void OnLateFrame()
    {
        if (IsManual)
            return;
        if (Time > 0)
            Record(Engine.Time.Now);
        Refresh(Engine.Time.Now);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Clear();
    }

    protected override void AddQuads(in DrawContext context)
    {
        for (var i = 1; i < _points.Count; i++)
        {
            var (a, b) = (_points[i - 1], _points[i]);
            var (old, young) = (Age(a.At), Age(b.At));
            AddQuad(
                new(a.Foot, new(old, 0), Tint(old)), new(a.Tip, new(old, 1), Tint(old)),
                new(b.Tip, new(young, 1), Tint(young)), new(b.Foot, new(young, 0), Tint(young)));
        }
    }

    private float Age(double at) => Math.Clamp((float)(_now - at) / Time, 0, 1);

    private uint Tint(float age)
    {
        var color = Color.Lerp(StartColor, EndColor, age);
        return MeshVertex.Pack(color, color.A);
    }
}
