using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Draws thousands of sprites from one atlas as a single widget, for maps and borders. Disabling the component hides
/// all of them.
/// </summary>
[TemplateKind("spritelayer")]
public sealed class SpriteLayer : Widget
{
    private readonly OrderedDictionary<int, SpriteInstance> _sprites = [];
    private SpriteAtlas? _atlas;

    /// <summary>The atlas of all sprites; null to find it by the name of the first sprite.</summary>
    public SpriteAtlas? Atlas
    {
        get => _atlas;
        set
        {
            _atlas = value;
            InvalidateMesh();
        }
    }

    public int Count => _sprites.Count;

    public override Texture? MainTexture => FindAtlas()?.Texture;

    /// <summary>Adds a sprite in front of the others, or replaces the one with the same id.</summary>
    public void Set(int id, in SpriteInstance sprite)
    {
        _sprites[id] = sprite;
        InvalidateMesh();
    }

    public void Remove(int id)
    {
        if (_sprites.Remove(id))
            InvalidateMesh();
    }

    public void Clear()
    {
        _sprites.Clear();
        InvalidateMesh();
    }

    protected override void OnBuildMesh(WidgetMesh mesh)
    {
        if (FindAtlas() is not { } atlas)
            return;
        for (var i = 0; i < _sprites.Count; i++)
        {
            var sprite = _sprites.GetAt(i).Value;
            if (!sprite.IsVisible || atlas.Find(sprite.Image) is not { } atlasSprite)
                continue;
            var first = mesh.QuadCount * 4;
            var (width, height) = (sprite.Width, sprite.Height);
            new SpriteMeshBuilder(mesh, atlasSprite, atlas.Texture, sprite.Color * Color)
            {
                Flip = sprite.Flip,
                PixelSize = 1,
            }.Fill(new Rect(-sprite.Pivot.X * width, -sprite.Pivot.Y * height, width, height), sprite.Kind, 1,
                FillDirection.Right);
            var transform = Matrix3x2.CreateRotation(sprite.Rotation * Rotations.RadiansPerDegree)
                * Matrix3x2.CreateTranslation(sprite.Position);
            foreach (ref var corner in mesh.Vertices[first..])
                corner.Position = Vector2.Transform(corner.Position, transform);
        }
    }

    private SpriteAtlas? FindAtlas() =>
        _atlas != null
            ? _atlas
            : _sprites.Count > 0 ? AssetStore.Current.FindSprite(_sprites.GetAt(0).Value.Image)?.Atlas : null;
}
