using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>Draws a line through some points.</summary>
[TemplateKind("line")]
public sealed class Line : QuadRenderer
{
    public List<Vector3> Points { get; set; } = [];

    /// <summary>Whether the points are relative to the object instead of the world.</summary>
    public bool IsLocal { get; set; }

    public float StartWidth { get; set; } = 0.05f;

    public float EndWidth { get; set; } = 0.05f;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds();
            for (var i = 0; i < Points.Count; i++)
                bounds = bounds.Include(GetWorldPoint(i));
            return bounds.IsEmpty ? base.Bounds : bounds;
        }
    }

    /// <summary>Replaces all points with a single straight line.</summary>
    public void Set(Vector3 from, Vector3 to)
    {
        Points.Clear();
        Points.Add(from);
        Points.Add(to);
    }

    protected override void AddQuads(in DrawContext context)
    {
        var last = Points.Count - 1;
        for (var i = 0; i < last; i++)
        {
            var (a, b) = ((float)i / last, (i + 1f) / last);
            AddStrip(GetWorldPoint(i), GetWorldPoint(i + 1), float.Lerp(StartWidth, EndWidth, a),
                float.Lerp(StartWidth, EndWidth, b),
                ColorAt(a), ColorAt(b), context.Eye, a, b);
        }
    }

    private Vector3 GetWorldPoint(int point) => IsLocal ? Transform.TransformPoint(Points[point]) : Points[point];

    private uint ColorAt(float fraction)
    {
        var color = Color.Lerp(StartColor, EndColor, fraction);
        return MeshVertex.PackColor(color, color.A);
    }
}
