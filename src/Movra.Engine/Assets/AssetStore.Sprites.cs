using System.Text.Json;

namespace Movra.Engine.Assets;

public sealed partial class AssetStore
{
    private const string SpriteIndex = "atlases/index.json";

    // An atlas is read when its first sprite is shown, and stays: to read one again takes long enough to be seen.
    private Dictionary<string, Lazy<SpriteAtlas?>>? _sprites;

    /// <summary>A sprite by its name alone, with the atlas that holds it; null when no atlas does.</summary>
    public (SpriteAtlas Atlas, AtlasSprite Sprite)? FindSprite(string name)
    {
        if (Sprites.GetValueOrDefault(name)?.Value is { } atlas && atlas.Find(name) is { } sprite)
            return (atlas, sprite);
        MissingAssets.Add("Sprite", name);
        return null;
    }

    public bool HasSprite(string name) => Sprites.ContainsKey(name);

    private Dictionary<string, Lazy<SpriteAtlas?>> Sprites => _sprites ?? ReadSpriteIndex();

    /// <summary>The indexes of all sources as one; a source that was mounted later wins.</summary>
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
