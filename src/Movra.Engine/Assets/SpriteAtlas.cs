namespace Movra.Engine.Assets;

/// <summary>A texture that holds many sprites.</summary>
public sealed class SpriteAtlas(Texture texture, IEnumerable<AtlasSprite> sprites) : Asset
{
    private readonly Dictionary<string, AtlasSprite> _sprites = sprites.ToDictionary(s => s.Name);

    public Texture Texture => texture;

    public IReadOnlyCollection<string> SpriteNames => _sprites.Keys;

    public AtlasSprite? Find(string name) => _sprites.GetValueOrDefault(name);
}
