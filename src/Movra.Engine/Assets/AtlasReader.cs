using System.Text.Json;

namespace Movra.Engine.Assets;

/// <summary>Reads the description of an atlas and the texture named there.</summary>
internal static class AtlasReader
{
    private static readonly JsonSerializerOptions s_options = new(JsonSerializerDefaults.Web);

    public static SpriteAtlas Read(AssetFile file)
    {
        var atlas = JsonSerializer.Deserialize<Atlas>(file.Bytes, s_options);
        if (atlas is not { Texture: { } path, Sprites: { } sprites })
            throw new InvalidDataException("the texture or the sprites are missing");
        var texture = file.Store.Load<Texture>(path) ?? throw new InvalidDataException($"there is no texture {path}");
        return new SpriteAtlas(texture, sprites.Select(s => ToSprite(s.Key, s.Value, atlas.Scale)));
    }

    private static AtlasSprite ToSprite(string name, Entry entry, float scale)
    {
        var (border, pad) = (entry.Border ?? new int[4], entry.Pad ?? new int[4]);
        return new AtlasSprite(
            name, entry.X, entry.Y, entry.W, entry.H, border[0], border[1], border[2], border[3], pad[0], pad[1],
            pad[2],
            pad[3]) { Scale = scale };
    }

    private sealed record Atlas(string? Texture, Dictionary<string, Entry>? Sprites, float Scale = 1);

    private sealed record Entry(int X, int Y, int W, int H, int[]? Border, int[]? Pad);
}
