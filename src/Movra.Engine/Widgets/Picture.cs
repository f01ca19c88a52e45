using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows a whole texture or a part of it, such as a loaded image, a rendered model or a masked portrait.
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
            if (SetIfChanged(ref _texture, value))
                MarkContentChanged();
        }
    }

    /// <summary>
    /// The name of a sprite to show instead of a whole texture. Unlike in a <see cref="Sprite"/> widget, it can have a
    /// mask and always fills the widget.
    /// </summary>
    [NamesContent(ContentKind.Sprite)]
    public string Image
    {
        get => _image;
        set
        {
            if (!SetIfChanged(ref _image, value ?? ""))
                return;
            if (_image is "" or "null")
                Texture = null;
            else if (AssetStore.Current.FindSprite(_image) is { } found)
                ShowSprite(found.Atlas, _image);
        }
    }

    /// <summary>
    /// The part of the texture that is shown, from (0, 0) at its lower left corner to (1, 1) at its upper right one.
    /// </summary>
    public Rect Uv
    {
        get => _uv;
        set
        {
            if (SetIfChanged(ref _uv, value))
                InvalidateMesh();
        }
    }

    /// <summary>
    /// A texture stretched over the whole widget. Its alpha determines how much of the picture shows.
    /// </summary>
    public Texture? Mask
    {
        get => _mask;
        set
        {
            _mask = value;
            InvalidateMesh();
        }
    }

    /// <summary>A material that replaces both the usual one and <see cref="Mask"/>.</summary>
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
        : _mask != null ? MaskMaterials.Current.GetOrCreate(_mask)
        : _texture is RenderTexture ? MaskMaterials.Current.Premultiplied
        : null;

    public override Texture? MainTexture => _texture != null ? _texture : null;

    protected override float ContentAspect =>
        MainTexture is { Height: > 0 } t ? t.Width * _uv.Width / (t.Height * _uv.Height) : 0;

    /// <summary>The rectangle that the picture fills, in the widget's space.</summary>
    protected virtual Rect DrawnRect => LocalRect;

    public override void ResizeToImage()
    {
        if (MainTexture is { } t)
            (Width, Height) = ((int)MathF.Round(t.Width * _uv.Width), (int)MathF.Round(t.Height * _uv.Height));
    }

    /// <summary>Shows a sprite of an atlas as the picture.</summary>
    public void ShowSprite(SpriteAtlas atlas, string sprite)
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
        mesh.SetUv2(DrawnRect);
    }
}
