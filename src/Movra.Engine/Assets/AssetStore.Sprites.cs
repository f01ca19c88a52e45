using System.Text.Json;

namespace Movra.Engine.Assets;

public sealed partial class AssetStore
{
    private const string SpriteIndexFile = "atlases/index.json";

    // An atlas is loaded when its first sprite is shown. It stays loaded even if the sources change, because loading it
    // again would cause a visible delay.
    private readonly Dictionary<string, Lazy<SpriteAtlas?>> _atlasByPath = [];

    // The atlas of each sprite, by the sprite's name.
    private Dictionary<string, Lazy<SpriteAtlas?>>? _atlasBySprite;

    /// <summary>Finds a sprite and its atlas by the sprite's name. Returns null if no atlas contains it.</summary>
    public (SpriteAtlas Atlas, AtlasSprite Sprite)? FindSprite(string name)
    {
        if (AtlasBySprite.GetValueOrDefault(name)?.Value is { } atlas && atlas.Find(name) is { } sprite)
            return (atlas, sprite);
        MissingAssets.Add("Sprite", name);
        return null;
    }

    public bool HasSprite(string name) => AtlasBySprite.ContainsKey(name);

    private Dictionary<string, Lazy<SpriteAtlas?>> AtlasBySprite => _atlasBySprite ?? ReadSpriteIndex();

    /// <summary>Merges the sprite indexes of all sources. Sources mounted later take precedence.</summary>
    private Dictionary<string, Lazy<SpriteAtlas?>> ReadSpriteIndex()
    {
        lock (_lock)
        {
            if (_atlasBySprite is { } existing)
                return existing;
            var atlasBySprite = new Dictionary<string, Lazy<SpriteAtlas?>>();
            foreach (var source in _sources)
            {
                if (source.Read(SpriteIndexFile) is not { } bytes)
                    continue;
                try
                {
                    foreach (var (sprite, path) in JsonSerializer.Deserialize<Dictionary<string, string>>(bytes) ?? [])
                    {
                        if (!_atlasByPath.TryGetValue(path, out var atlas))
                            _atlasByPath.Add(path, atlas = new Lazy<SpriteAtlas?>(() => Load<SpriteAtlas>(path)));
                        atlasBySprite.TryAdd(sprite, atlas);
                    }
                }
                catch (JsonException e)
                {
                    Log.Error($"{SpriteIndexFile} is broken: {e.Message}");
                }
            }
            return _atlasBySprite = atlasBySprite;
        }
    }
}
