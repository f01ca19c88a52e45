using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Particles;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>
/// A soft dark spot on the ground below an object. It replaces a real shadow for objects that move all the time, and
/// costs almost nothing.
/// </summary>
[TemplateKind("shadow")]
public sealed class BlobShadow : QuadRenderer
{
    public float Size { get; set; } = 0.7f;

    public float Strength { get; set; } = 0.4f;

    protected override Texture ShownTexture => SoftDot.Current.Texture;

    protected override void AddQuads(in DrawContext context)
    {
        var half = Size / 2 * Transform.WorldScale.X;
        var color = MeshVertex.PackColor(new Color(0.08f, 0.1f, 0.2f), Strength);
        // Draws the spot slightly above the ground, to avoid flickering.
        var center = Transform.Position + new Vector3(0, 0.03f, 0);
        AddQuad(new(center + new Vector3(-half, 0, -half), new(0, 0), color),
            new(center + new Vector3(-half, 0, half), new(0, 1), color),
            new(center + new Vector3(half, 0, half), new(1, 1), color),
            new(center + new Vector3(half, 0, -half), new(1, 0), color));
    }
}
