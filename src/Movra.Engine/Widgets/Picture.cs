using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// A whole texture, or a part of one, in a widget of its own: loaded pictures, renderings of models, masked heads.
/// </summary>
[TemplateKind("picture")]
public partial class Picture : Widget
{
    private Texture? _texture;
    private Rect _uv = new(0, 0, 1, 1);
    private Texture? _mask;
    private Material? _material;
    private string _image = "";

    public Texture? Texture
    {
        get => _texture;
        set
        {
            if (Replace(ref _texture, value))
                MarkContentChanged();
        }
    }

    /// <summary>
    /// A sprite to show in place of a whole texture. It fills the widget and, unlike a sprite widget, can have a mask.
    /// </summary>
    [NamesContent(ContentKind.Sprite)]
    public string Image
    {
        get => _image;
        set
        {
            if (!Replace(ref _image, value ?? ""))
                return;
            if (_image is "" or "null")
                Texture = null;
            else if (AssetStore.Current.FindSprite(_image) is { } found)
                Show(found.Atlas, _image);
        }
    }

    /// <summary>
    /// The part of the texture that is shown; (0, 0) is its lower left corner, (1, 1) its upper right one.
    /// </summary>
    public Rect Uv
    {
        get => _uv;
        set
        {
            if (Replace(ref _uv, value))
                InvalidateMesh();
        }
    }

    /// <summary>A texture over the whole widget whose alpha says how much of the picture shows.</summary>
    public Texture? Mask
    {
        get => _mask;
        set
        {
            _mask = value;
            InvalidateMesh();
        }
    }

    /// <summary>A way of drawing of the picture's own, in place of the usual one and of <see cref="Mask"/>.</summary>
    public Material? Material
    {
        get => _material;
        set
        {
            _material = value;
            InvalidateMesh();
        }
    }

    internal override IWidgetMaterial? OwnMaterial =>
        _material != null ? _material
        : _mask != null ? MaskMaterials.Current.Find(_mask)
        : _texture is RenderTexture ? MaskMaterials.Current.Premultiplied
        : null;

    public override Texture? MainTexture => _texture != null ? _texture : null;

    protected override float ContentAspect =>
        MainTexture is { Height: > 0 } t ? t.Width * _uv.Width / (t.Height * _uv.Height) : 0;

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

    protected override void OnBuildMesh(WidgetMesh mesh)
    {
        if (MainTexture == null)
            return;
        mesh.AddQuad(DrawnRect, _uv, Color);
        mesh.SpreadUv2(DrawnRect);
    }
}
