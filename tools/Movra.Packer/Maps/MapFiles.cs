using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Movra.Packer.Maps;

/// <summary>The forms in which a map is packed.</summary>
internal static class MapFiles
{
    /// <summary>For clients: the ground and then the growth of all cells, 32 bits each, deflated.</summary>
    public static byte[] Layers(MapLayers map) => Deflate(MemoryMarshal.AsBytes<int>([.. map.Ground, .. map.Overlay]));

    /// <summary>
    /// For the server: the kind of ground, the island, and 1 for woods or rocks, a byte a cell each, deflated.
    /// </summary>
    public static byte[] Terrain(MapLayers map, JsonObject tiles)
    {
        var kinds = new byte[byte.MaxValue];
        foreach (var set in tiles["tilesets"]!.AsArray())
            foreach (var (key, properties) in set!["tileproperties"]!.AsObject())
                kinds[(int)set["firstgid"]! + int.Parse(key)] = (byte?)properties!["type"] ?? 0;
        return Deflate(
            [.. map.Ground.Select(tile => kinds[tile]), .. map.Islands,
                .. map.Overlay.Select(tile => (byte)(tile >= Tile.Firs ? 1 : 0))]);
    }

    private static byte[] Deflate(ReadOnlySpan<byte> bytes)
    {
        using var packed = new MemoryStream();
        using (var stream = new DeflateStream(packed, CompressionLevel.Optimal))
            stream.Write(bytes);
        return packed.ToArray();
    }
}
