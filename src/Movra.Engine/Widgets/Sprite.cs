using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Shows a sprite from an atlas. The atlas is found by the sprite's name unless one is set. An empty or unknown name
/// draws nothing.
/// </summary>
[TemplateKind("sprite")]
public partial class Sprite : Widget
{
    private string _image = "";
    private SpriteAtlas? _atlas;
    private SpriteAtlas? _resolvedAtlas;
    private AtlasSprite? _resolvedSprite;
    private bool _isResolved;
    private SpriteKind _kind;
    private SpriteFlip _flip;
    private float _fillAmount = 1;
    private FillDirection _fillDirection;
    private float _pixelSize = 1;
    private Vector4 _region = new(0, 0, 1, 1);

    /// <summary>
    /// Reserves memory for one quad in advance, so that sprites that first appear while a map is dragged don't allocate
    /// any.
    /// </summary>
    public Sprite() => _mesh.Reserve(1);

    /// <summary>The sprite's name. Changing it doesn't resize the widget.</summary>
    [NamesContent(ContentKind.Sprite)]
    public string Image
    {
        get => _image;
        set
        {
            if (SetIfChanged(ref _image, value ?? ""))
                ResetSprite();
        }
    }

    /// <summary>The atlas to take the sprite from; null to find it by the sprite's name.</summary>
    public SpriteAtlas? Atlas
    {
        get => _atlas;
        set
        {
            if (SetIfChanged(ref _atlas, value))
                ResetSprite();
        }
    }

    public SpriteKind Kind
    {
        get => _kind;
        set => Change(ref _kind, value);
    }

    public SpriteFlip Flip
    {
        get => _flip;
        set => Change(ref _flip, value);
    }

    /// <summary>The visible part of a filled sprite, from 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => Change(ref _fillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1));
    }

    public FillDirection FillDirection
    {
        get => _fillDirection;
        set => Change(ref _fillDirection, value);
    }

    /// <summary>The scale of a sliced sprite's borders and of a tiled sprite's tiles.</summary>
    public float PixelSize
    {
        get => _pixelSize;
        set => Change(ref _pixelSize, value);
    }

    /// <summary>
    /// The part of the widget that the sprite is drawn into: left, bottom, right and top, as fractions of the widget's
    /// size.
    /// </summary>
    public Vector4 DrawRegion
    {
        get => _region;
        set => Change(ref _region, value);
    }

    /// <summary>The sprite found in the atlas, or null.</summary>
    public AtlasSprite? ResolvedSprite
    {
        get
        {
            ResolveSprite();
            return _resolvedSprite;
        }
    }

    public override Texture? MainTexture
    {
        get
        {
            ResolveSprite();
            return _resolvedSprite is null ? null : _resolvedAtlas?.Texture;
        }
    }

    /// <summary>
    /// The sprite's full size in units, including the transparent edge that was cut off when it was packed.
    /// </summary>
    public Vector2 SourceSize => ResolvedSprite is { } s
        ? new Vector2(s.PaddingLeft + s.Width + s.PaddingRight, s.PaddingBottom + s.Height + s.PaddingTop) / s.Scale
        : Vector2.Zero;

    protected override float ContentAspect => SourceSize is { Y: > 0 } size ? size.X / size.Y : 0;

    /// <summary>The rectangle that the sprite fills, in the widget's space.</summary>
    protected virtual Rect DrawnRect
    {
        get
        {
            var r = LocalRect;
            var (left, bottom, right, top) = (_region.X, _region.Y, _region.Z, _region.W);
            return new Rect(r.X + r.Width * left, r.Y + r.Height * bottom, r.Width * (right - left),
                r.Height * (top - bottom));
        }
    }

    // Leaves out the sprite's shadow, which can extend beyond this rectangle. It doesn't matter whether a shadow is
    // drawn before or after a neighbouring widget, so both can be in the same batch.
    private protected override Rect CoveredArea => DrawnRect;

    public override void ResizeToImage()
    {
        if (SourceSize is { X: > 0 } size)
            (Width, Height) = ((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
    }

    protected override void OnBuildMesh(WidgetMesh mesh)
    {
        if (ResolvedSprite is not { } sprite || _resolvedAtlas is null)
            return;
        new SpriteMeshBuilder(mesh, sprite, _resolvedAtlas.Texture, Color)
        {
            Flip = _flip,
            PixelSize = _pixelSize,
        }.Fill(DrawnRect, _kind, _fillAmount, _fillDirection);
    }

    private void ResolveSprite()
    {
        if (_isResolved)
            return;
        _isResolved = true;
        _resolvedAtlas = null;
        _resolvedSprite = null;
        if (_image.Length == 0 || _image == "null")
            return;
        if (_atlas != null)
            (_resolvedAtlas, _resolvedSprite) = (_atlas, _atlas.Find(_image));
        else if (AssetStore.Current.FindSprite(_image) is { } found)
            (_resolvedAtlas, _resolvedSprite) = found;
    }

    private void ResetSprite()
    {
        _isResolved = false;
        MarkContentChanged();
    }

    private void Change<T>(ref T field, T value)
    {
        if (SetIfChanged(ref field, value))
            InvalidateMesh();
    }
}
