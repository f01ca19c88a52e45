using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Many copies of some models, such as trees, stones or flowers. Their positions look random but are always the same.
/// </summary>
[TemplateKind("scatter")]
public sealed class Scatter : Shape
{
    /// <summary>Paths of the models, which are used in turn.</summary>
    public string[] Of { get; set; } = [];

    public int Count { get; set; } = 10;

    /// <summary>Inner and outer radius of the area around this object.</summary>
    public Vector2 Radius { get; set; } = new(0, 5);

    /// <summary>Smallest and largest scale of the copies.</summary>
    public Vector2 Sizes { get; set; } = new(0.8f, 1.2f);

    /// <summary>Rectangles without copies, each with x, z, width and depth.</summary>
    public Rect[] Free { get; set; } = [];

    public int Seed { get; set; } = 1;

    protected override void Build(MeshBuilder builder)
    {
        var meshes = Of
            .Select(path => AssetStore.Current.Load<Template>(path) is { } model ? ModelBaker.MeshOf(model) : null)
            .OfType<Mesh>().ToArray();
        if (meshes.Length < Of.Length)
            Log.Warning($"some models of a scatter are missing: {string.Join(", ", Of)}");
        var baseMatrix = builder.Matrix;
        var random = new Random(Seed);
        for (var i = 0; i < Math.Min(Count, 5000) && meshes.Length > 0; i++)
        {
            // The square root distributes the copies evenly over the area.
            var radius = MathF.Sqrt(float.Lerp(Radius.X * Radius.X, Radius.Y * Radius.Y, random.NextSingle()));
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var position = new Vector2(radius * cos, radius * sin);
            var scale = float.Lerp(Sizes.X, Sizes.Y, random.NextSingle());
            var angle = random.NextSingle() * MathF.Tau;
            if (Array.Exists(Free, area => area.Contains(position)))
                continue;
            builder.Matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(angle)
                * Matrix4x4.CreateTranslation(position.X, 0, position.Y) * baseMatrix;
            builder.Add(meshes[i % meshes.Length]);
        }
    }
}
