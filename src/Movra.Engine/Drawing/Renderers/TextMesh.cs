using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Tweens;
using Movra.Engine.Widgets;

namespace Movra.Engine.Drawing;

/// <summary>Shows a text in the scene, centred on its object.</summary>
[TemplateKind("text3d")]
public sealed class TextMesh : QuadRenderer, IHasColor
{
    /// <summary>
    /// Size in pixels of the letters in the glyph atlas. It doesn't depend on their size in the scene.
    /// </summary>
    private const float GlyphPixels = 40;

    private readonly TextLayout _layout = new();
    private string _text = "";
    private bool _changed = true;

    public string Text
    {
        get => _text;
        set
        {
            _changed |= _text != value;
            _text = value;
        }
    }

    public Font? Font { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <summary>Height of the letters in world units.</summary>
    public float Size { get; set; } = 0.5f;

    public bool FacesCamera { get; set; } = true;

    protected override Texture ShownTexture => GlyphAtlas.Current.Texture;

    protected override void AddQuads(in DrawContext context)
    {
        if (_changed)
            _layout.Arrange(_text, new TextFormat { Font = Font, Bold = true, Size = GlyphPixels, HasMarkup = true });
        _changed = false;
        var rotation = FacesCamera ? context.Camera.Transform.Rotation : Transform.Rotation;
        var unit = Size / GlyphPixels * Transform.WorldScale.Y;
        var (right, up) =
            (Vector3.Transform(Vector3.UnitX, rotation) * unit, Vector3.Transform(Vector3.UnitY, rotation) * unit);
        var atlas = GlyphAtlas.Current;
        foreach (ref var glyph in _layout.Glyphs)
        {
            if (glyph.Shape.Font is not { } font)
                continue;
            var cell = atlas.GetOrRender(
                new GlyphKey(font, glyph.Shape.Index, (int)(GlyphPixels * glyph.Scale * 4), 0, 0, 0));
            if (cell.Width == 0)
                continue;
            var x = glyph.X - _layout.Lines[glyph.Line].Width / 2 + cell.OffsetX;
            var y = _layout.Height / 2 - _layout.Baseline - glyph.Line * _layout.LineHeight + cell.OffsetY;
            var corner = Transform.Position + right * x + up * y;
            var (wide, high) = (right * cell.Width, up * cell.Height);
            var texel = 1f / atlas.Texture.Width;
            var (u, v, w, h) = (cell.X * texel, cell.Y * texel, cell.Width * texel, cell.Height * texel);
            var tint = glyph.HasColor ? glyph.Color with { A = glyph.Color.A * Color.A } : Color;
            var color = MeshVertex.PackColor(tint, tint.A);
            AddQuad(new(corner, new(u, v), color), new(corner + high, new(u, v + h), color),
                new(corner + high + wide, new(u + w, v + h), color), new(corner + wide, new(u + w, v), color));
        }
    }
}
