using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>Draws a ribbon that follows a moving object, such as a blade, and fades out.</summary>
[TemplateKind("trail")]
public sealed class Trail : QuadRenderer
{
    private readonly List<(Vector3 Foot, Vector3 Tip, double RecordedAt)> _points = [];
    private double _now;

    /// <summary>Seconds for which each part of the trail is visible; 0 for no trail.</summary>
    public float Time { get; set; } = 0.3f;

    /// <summary>Width of the trail along the object's up axis, which is the length of a blade.</summary>
    public float Height { get; set; } = 1;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White.WithAlpha(0);

    /// <summary>
    /// If true, the trail changes only when <see cref="Record"/> or <see cref="Refresh"/> is called, not with every
    /// frame.
    /// </summary>
    public bool IsManual { get; set; }

    /// <summary>Adds the object's current position to the trail.</summary>
    public void Record(double time) =>
        _points.Add((Transform.Position, Transform.TransformPoint(new Vector3(0, Height, 0)), time));

    public void Clear() => _points.Clear();

    /// <summary>
    /// Removes the parts of the trail that are too old at the given time. The others fade according to their age.
    /// </summary>
    public void Refresh(double now)
    {
        _now = now;
        _points.RemoveAll(s => now - s.RecordedAt > Time);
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
            var (olderAge, youngerAge) = (Age(a.RecordedAt), Age(b.RecordedAt));
            AddQuad(
                new(a.Foot, new(olderAge, 0), ColorAt(olderAge)), new(a.Tip, new(olderAge, 1), ColorAt(olderAge)),
                new(b.Tip, new(youngerAge, 1), ColorAt(youngerAge)),
                new(b.Foot, new(youngerAge, 0), ColorAt(youngerAge)));
        }
    }

    private float Age(double time) => Math.Clamp((float)(_now - time) / Time, 0, 1);

    private uint ColorAt(float age)
    {
        var color = Color.Lerp(StartColor, EndColor, age);
        return MeshVertex.PackColor(color, color.A);
    }
}
