using System.Text.Json;

namespace Movra.Engine.Assets;

public sealed partial class AssetStore
{
    private const string SpriteIndex = "atlases/index.json";

    private Dictionary<string, string>? _sprites;

    /// <summary>A sprite by its name alone, with the atlas that holds it; null when no atlas does.</summary>
    public (SpriteAtlas Atlas, AtlasSprite Sprite)? FindSprite(string name)
    {
        if (AtlasOf(name) is { } path && Load<SpriteAtlas>(path) is { } atlas && atlas.Find(name) is { } sprite)
            return (atlas, sprite);
        Misses.Add("Sprite", name);
        return null;
    }

    public bool HasSprite(string name) => AtlasOf(name) != null;

    private string? AtlasOf(string sprite) => (_sprites ?? ReadSpriteIndex()).GetValueOrDefault(sprite);

    /// <summary>The indexes of all sources as one; a source that was mounted later wins.</summary>
    private Dictionary<string, string> ReadSpriteIndex()
    {
        lock (_lock)
        {
            var sprites = new Dictionary<string, string>();
            foreach (var source in _sources)
            {
                if (source.Read(SpriteIndex) is not { } bytes)
                    continue;
                try
                {
                    foreach (var (sprite, atlas) in JsonSerializer.Deserialize<Dictionary<string, string>>(bytes) ?? [])
                        sprites.TryAdd(sprite, atlas);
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
