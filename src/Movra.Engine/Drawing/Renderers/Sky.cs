using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>
/// Draws the sky behind everything else. It gets darker from the horizon upwards and has drifting clouds.
/// </summary>
[TemplateKind("sky")]
public sealed class Sky : Renderer
{
    private static readonly ShaderProperty s_horizon = "horizonColor";
    private static readonly ShaderProperty s_clouds = "cloudAmount";

    private Mesh? _mesh;

    public Color Color { get; set; } = new(0.33f, 0.56f, 0.85f);

    public Color Horizon { get; set; } = new(0.78f, 0.87f, 0.95f);

    /// <summary>Amount of clouds, from 0 for none to 1 for many.</summary>
    public float Clouds { get; set; } = 0.5f;

    public override Bounds Bounds => new(Transform.Position, Transform.Position);

    protected override string DefaultShader => "Sky";

    protected override void DrawShape(Shader shader, in DrawContext context)
    {
        if (_mesh is null)
        {
            // A sphere seen from inside. The shader draws it behind everything else.
            var builder =
                new MeshBuilder { Matrix = Matrix4x4.CreateScale(-2, 2, 2) * Matrix4x4.CreateTranslation(0, -1, 0) };
            builder.AddSphere(Vector3.One, 16);
            _mesh = builder.ToMesh();
        }
        shader.Set(Shader.MainColor, Color);
        shader.Set(s_horizon, Horizon);
        shader.Set(s_clouds, Clouds);
        _mesh.Draw();
    }
}
