using System.Text.Json;

namespace Movra.Engine.Assets;

public sealed partial class AssetStore : IDisposable
{
    private const string SpriteIndex = "atlases/index.json";

    // Atlases stay: to read one again takes long enough to be seen.
    private Dictionary<string, Lazy<SpriteAtlas?>>? _sprites;
    private Task _readingAhead = Task.CompletedTask;
    private volatile bool _isClosed;

    /// <summary>A sprite by its name alone, with the atlas that holds it; null when no atlas does.</summary>
    public (SpriteAtlas Atlas, AtlasSprite Sprite)? FindSprite(string name)
    {
        if (Sprites.GetValueOrDefault(name)?.Value is { } atlas && atlas.Find(name) is { } sprite)
            return (atlas, sprite);
        Misses.Add("Sprite", name);
        return null;
    }

    public bool HasSprite(string name) => Sprites.ContainsKey(name);

    /// <summary>Ends the reading ahead of atlases, which needs the host.</summary>
    void IDisposable.Dispose()
    {
        _isClosed = true;
        _readingAhead.Wait();
    }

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
            // One after another: all at once they would take the threads from what is waited for.
            if (GameHost.Current.HasWindow)
                _readingAhead = _readingAhead.ContinueWith(_ => ReadAhead(atlases.Values), TaskScheduler.Default);
            return _sprites = sprites;
        }
    }

    private void ReadAhead(IEnumerable<Lazy<SpriteAtlas?>> atlases)
    {
        foreach (var atlas in atlases.TakeWhile(_ => !_isClosed))
            _ = atlas.Value;
    }
}
