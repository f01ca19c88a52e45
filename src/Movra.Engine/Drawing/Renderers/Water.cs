using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing;

/// <summary>Draws a flat surface of water with moving light on it.</summary>
[TemplateKind("water")]
public sealed class Water : Renderer
{
    private Mesh? _mesh;

    public Vector2 Size { get; set; } = new(400, 400);

    public Color Color { get; set; } = new(0.25f, 0.61f, 0.76f);

    public override Bounds Bounds =>
        new(Transform.Position - new Vector3(Size.X, 0, Size.Y) / 2,
            Transform.Position + new Vector3(Size.X, 0, Size.Y) / 2);

    protected override string DefaultShader => "Water";

    /// <summary>Sorts the water after all other solid objects, because most of it is hidden under land.</summary>
    public override float GetOrder(in DrawContext context) => float.MaxValue;

    protected override void DrawShape(Shader shader, in DrawContext context)
    {
        if (_mesh is null)
        {
            var builder = new MeshBuilder();
            builder.AddPlane(Size);
            _mesh = builder.ToMesh();
        }
        shader.Set(Shader.World, Transform.LocalToWorld);
        shader.Set(Shader.MainColor, Color);
        _mesh.Draw();
    }
}
