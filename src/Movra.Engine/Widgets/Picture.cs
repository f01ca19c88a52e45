using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>A whole texture, or a part of one, in a widget of its own: loaded pictures, renderings of models, masked heads.</summary>
[TemplateKind("picture")]
public partial class Picture : Widget
{
    private Texture? _texture;
    private Rect _uv = new(0, 0, 1, 1);

    public Texture? Texture
    {
        get => _texture;
        set
        {
            if (_texture == value)
                return;
            _texture = value;
            MarkChanged();
            if (KeepAspect != AspectLock.Free)
                MarkStale();
        }
    }

    /// <summary>The part of the texture that is shown; (0, 0) is its lower left corner, (1, 1) its upper right one.</summary>
    public Rect Uv
    {
        get => _uv;
        set
        {
            if (_uv == value)
                return;
            _uv = value;
            MarkChanged();
        }
    }

    public override Texture? MainTexture => _texture != null ? _texture : null;

    protected override float ContentAspect => MainTexture is { Height: > 0 } t ? t.Width * _uv.Width / (t.Height * _uv.Height) : 0;

    /// <summary>The rectangle that the picture fills, in the widget's space.</summary>
    protected virtual Rect DrawnRect => LocalRect;

    public override void MakePixelPerfect()
    {
        if (MainTexture is { } t)
            (Width, Height) = ((int)MathF.Round(t.Width * _uv.Width), (int)MathF.Round(t.Height * _uv.Height));
    }

    /// <summary>Shows a sprite of an atlas as the picture.</summary>
    public void Show(SpriteAtlas atlas, string sprite)
    {
        if (atlas.Find(sprite) is not { } s)
        {
            Texture = null;
            return;
        }
        Texture = atlas.Texture;
        var (u, v) = (1f / atlas.Texture.Width, 1f / atlas.Texture.Height);
        Uv = new Rect(s.X * u, 1 - (s.Y + s.Height) * v, s.Width * u, s.Height * v);
    }

    protected override void OnFill(WidgetMesh mesh)
    {
        if (MainTexture == null)
            return;
        mesh.AddQuad(DrawnRect, _uv, Color);
        mesh.SpreadUv2(DrawnRect);
    }
}
