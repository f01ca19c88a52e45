using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace Movra.Packer.Maps;

/// <summary>The forms in which a map is packed.</summary>
internal static class MapFiles
{
    /// <summary>For clients: the ground and then the growth of all cells, 32 bits each, deflated.</summary>
    public static byte[] Layers(MapLayers map) => Deflate(MemoryMarshal.AsBytes<int>([.. map.Ground, .. map.Growth]));

    /// <summary>For the server: the kind of ground, the island, and 1 for woods or rocks, a byte a cell each, deflated.</summary>
    public static byte[] Terrain(MapLayers map, JsonObject tiles)
    {
        var kinds = new byte[byte.MaxValue];
        foreach (var set in tiles["tilesets"]!.AsArray())
            foreach (var (key, properties) in set!["tileproperties"]!.AsObject())
                kinds[(int)set["firstgid"]! + int.Parse(key)] = (byte?)properties!["type"] ?? 0;
        return Deflate(
            [.. map.Ground.Select(tile => kinds[tile]), .. map.Islands, .. map.Growth.Select(tile => (byte)(tile >= Tile.Firs ? 1 : 0))]);
    }

    /// <summary>The map from far above, a pixel a cell; or one of its islands, with the rest clear.</summary>
    public static byte[] Picture(MapLayers map, int island = 0)
    {
        var pixels = new uint[Land.Width * Land.Height / 2];
        for (var i = 0; i < pixels.Length; i++)
        {
            var x = i % Land.Width;
            var cell = MapLayers.Index(x, i / Land.Width * 2 + (x & 1));
            if (island == 0 || map.Islands[cell] == island)
                pixels[i] = 0xFF000000 | Colour(map.Ground[cell], map.Growth[cell]);
        }

        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(Land.Width, Land.Height / 2, SKColorType.Bgra8888, SKAlphaType.Unpremul), MemoryMarshal.AsBytes<uint>(pixels));
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static uint Colour(int ground, int growth) => (ground, growth) switch
    {
        (Tile.Sea or Tile.Edge, _) => 0x2A7CB6,
        (< Tile.Edge, _) => int.PopCount(ground - Tile.Sea) < 3 ? 0x52B6D0u : 0xC9C98Au,
        (_, Tile.BridgeDown or Tile.BridgeUp) => 0xE2D8C2,
        (Tile.MountainGround, _) => growth == Tile.Mountains ? 0x8E9A7Cu : 0xA3AA8Eu,
        (Tile.Heath or Tile.WonderGround, _) => 0xC9B45A,
        (_, Tile.Firs) => 0x679E48,
        (_, Tile.Woods) => 0x70A748,
        _ => 0x82B44D,
    };

    private static byte[] Deflate(ReadOnlySpan<byte> bytes)
    {
        using var packed = new MemoryStream();
        using (var stream = new DeflateStream(packed, CompressionLevel.Optimal))
            stream.Write(bytes);
        return packed.ToArray();
    }
}
