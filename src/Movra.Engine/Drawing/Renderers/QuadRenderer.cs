using System.Numerics;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>Base class of renderers that create quads in world space each time a camera draws them.</summary>
public abstract class QuadRenderer : Renderer
{
    private FlatVertex[] _vertices = new FlatVertex[16];
    private VertexBuffer? _buffer;
    private int _quadCount;

    public override Bounds Bounds => new(Transform.Position, Transform.Position);

    protected override string DefaultShader => "Unlit/Transparent";

    /// <summary>The texture on the quads; null for that of the material.</summary>
    protected virtual Texture? ShownTexture => null;

    /// <summary>Adds the quads by calling <see cref="AddQuad"/>. Only called when a camera draws.</summary>
    protected abstract void AddQuads(in DrawContext context);

    /// <summary>Adds a quad with the corners lower left, upper left, upper right and lower right.</summary>
    protected void AddQuad(in FlatVertex a, in FlatVertex b, in FlatVertex c, in FlatVertex d)
    {
        if (_quadCount == VertexBuffer.MaxQuads)
            return;
        var index = _quadCount++ * 4;
        if (index + 4 > _vertices.Length)
            Array.Resize(ref _vertices, _vertices.Length * 2);
        (_vertices[index], _vertices[index + 1], _vertices[index + 2], _vertices[index + 3]) = (a, b, c, d);
    }

    /// <summary>Adds a strip between two points. Its flat side faces the camera.</summary>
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
        _quadCount = 0;
        AddQuads(context);
        if (_quadCount == 0)
            return;
        _buffer ??= new VertexBuffer(dynamic: true, VertexAttribute.Position, VertexAttribute.Uv,
            VertexAttribute.Color);
        _buffer.Write<FlatVertex>(_vertices.AsSpan(0, _quadCount * 4));
        shader.Set(Shader.World, Matrix4x4.Identity);
        if (ShownTexture is { } texture)
            shader.Set(Shader.MainTexture, texture);
        _buffer.DrawQuads(0, _quadCount);
    }

    protected internal override void OnDestroyed() => _buffer?.Dispose();
}
