using System.Text.Json;

namespace Movra.Engine.Assets;

public sealed partial class AssetStore
{
    private const string SpriteIndex = "atlases/index.json";

    // The atlas of each sprite, by the sprite's name. An atlas is loaded when its first sprite is shown, and stays
    // loaded, because loading it again would cause a visible delay.
    private Dictionary<string, Lazy<SpriteAtlas?>>? _sprites;

    /// <summary>Finds a sprite and its atlas by the sprite's name. Returns null if no atlas contains it.</summary>
    public (SpriteAtlas Atlas, AtlasSprite Sprite)? FindSprite(string name)
    {
        if (Sprites.GetValueOrDefault(name)?.Value is { } atlas && atlas.Find(name) is { } sprite)
            return (atlas, sprite);
        MissingAssets.Add("Sprite", name);
        return null;
    }

    public bool HasSprite(string name) => Sprites.ContainsKey(name);

    private Dictionary<string, Lazy<SpriteAtlas?>> Sprites => _sprites ?? ReadSpriteIndex();

    /// <summary>Merges the sprite indexes of all sources. Sources mounted later take precedence.</summary>
    private Dictionary<string, Lazy<SpriteAtlas?>> ReadSpriteIndex()
    {
        lock (_lock)
        {
            if (_sprites is { } readMeanwhile)
                return readMeanwhile;
            var sprites = new Dictionary<string, Lazy<SpriteAtlas?>>();
            var atlases = new Dictionary<string, Lazy<SpriteAtlas?>>();
            foreach (var source in _sources)
            {
                if (source.Read(SpriteIndex) is not { } bytes)
                    continue;
                try
                {
                    foreach (var (sprite, path) in JsonSerializer.Deserialize<Dictionary<string, string>>(bytes) ?? [])
                    {
                        if (!atlases.TryGetValue(path, out var atlas))
                            atlases.Add(path, atlas = new Lazy<SpriteAtlas?>(() => Load<SpriteAtlas>(path)));
                        sprites.TryAdd(sprite, atlas);
                    }
                }
                catch (JsonException e)
                {
                    Log.Error($"{SpriteIndex} is broken: {e.Message}");
                }
            }
            return _sprites = sprites;
        }
    }
}
