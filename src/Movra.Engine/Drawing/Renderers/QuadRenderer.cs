using System.Numerics;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>Base of what is drawn as quads that it works out itself, in the world, for each camera.</summary>
public abstract class QuadRenderer : Renderer
{
    private FlatVertex[] _corners = new FlatVertex[16];
    private VertexBuffer? _buffer;
    private int _quads;

    public override Bounds Bounds => new(Transform.Position, Transform.Position);

    protected override string DefaultShader => "Unlit/Transparent";

    /// <summary>What the quads show; null for the material's texture.</summary>
    protected virtual Texture? ShownTexture => null;

    /// <summary>Adds the quads by <see cref="AddQuad"/>. Only called when a camera draws.</summary>
    protected abstract void Fill(in DrawContext context);

    /// <summary>Corners run lower left, upper left, upper right, lower right.</summary>
    protected void AddQuad(in FlatVertex a, in FlatVertex b, in FlatVertex c, in FlatVertex d)
    {
        if (_quads == VertexBuffer.MaxQuads)
            return;
        var at = _quads++ * 4;
        if (at + 4 > _corners.Length)
            Array.Resize(ref _corners, _corners.Length * 2);
        (_corners[at], _corners[at + 1], _corners[at + 2], _corners[at + 3]) = (a, b, c, d);
    }

    /// <summary>A strip between two points that turns its width to the camera.</summary>
    protected void AddStrip(
        Vector3 from, Vector3 to, float fromWidth, float toWidth, uint fromColor, uint toColor, Vector3 eye,
        float fromU = 0, float toU = 1)
    {
        var side = Vector3.Cross(to - from, eye - from);
        if (side.LengthSquared() < 1e-12f)
            return;
        side = Vector3.Normalize(side) / 2;
        AddQuad(
            new(from - side * fromWidth, new(fromU, 0), fromColor),
            new(from + side * fromWidth, new(fromU, 1), fromColor),
            new(to + side * toWidth, new(toU, 1), toColor), new(to - side * toWidth, new(toU, 0), toColor));
    }

    protected override void DrawShape(Shader shader, in DrawContext context)
    {
        _quads = 0;
        Fill(context);
        if (_quads == 0)
            return;
        _buffer ??= new VertexBuffer(dynamic: true, VertexAttribute.Position, VertexAttribute.Uv,
            VertexAttribute.Color);
        _buffer.Write<FlatVertex>(_corners.AsSpan(0, _quads * 4));
        shader.Set(Shader.World, Matrix4x4.Identity);
        if (ShownTexture is { } texture)
            shader.Set(Shader.MainTexture, texture);
        _buffer.DrawQuads(0, _quads);
    }

    protected internal override void OnDestroyed() => _buffer?.Dispose();
}
