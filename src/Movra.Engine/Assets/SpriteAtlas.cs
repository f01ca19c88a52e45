namespace Movra.Engine.Assets;

/// <summary>A texture that holds many sprites.</summary>
public sealed class SpriteAtlas(Texture texture, IEnumerable<AtlasSprite> sprites) : Asset
{
    private readonly Dictionary<string, AtlasSprite> _sprites = sprites.ToDictionary(s => s.Name);
    private readonly Dictionary<string, string[]> _namesByPrefix = [];

    public Texture Texture => texture;

    public IReadOnlyCollection<string> SpriteNames => _sprites.Keys;

    public AtlasSprite? Find(string name) => _sprites.GetValueOrDefault(name);

    /// <summary>Returns the names of all sprites that start with a prefix, in alphabetical order.</summary>
    public IReadOnlyList<string> FindByPrefix(string prefix)
    {
        if (!_namesByPrefix.TryGetValue(prefix, out var names))
            _namesByPrefix[prefix] = names =
                [.. _sprites.Keys.Where(name => name.StartsWith(prefix, StringComparison.Ordinal))
                    .Order(StringComparer.Ordinal)];
        return names;
    }
}
