using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Movra.Packer.Maps;

/// <summary>Converts a map into the files of the client and the server.</summary>
internal static class MapFiles
{
    /// <summary>
    /// Returns the client's file: the ground tiles and then the overlay tiles of all cells, 32 bits each, compressed.
    /// </summary>
    public static byte[] PackForClient(MapLayers map) =>
        Deflate(MemoryMarshal.AsBytes<int>([.. map.Ground, .. map.Overlay]));

    /// <summary>
    /// Returns the server's file: the ground types of all cells, then their islands, then 1 for each cell with woods,
    /// mountains or stones and 0 for others. Each value is a byte, and the whole file is compressed.
    /// </summary>
    public static byte[] PackForServer(MapLayers map, JsonObject tiles)
    {
        var groundTypes = new byte[byte.MaxValue];
        foreach (var set in tiles["tilesets"]!.AsArray())
            foreach (var (key, properties) in set!["tileproperties"]!.AsObject())
                groundTypes[(int)set["firstgid"]! + int.Parse(key)] = (byte?)properties!["type"] ?? 0;
        return Deflate(
            [.. map.Ground.Select(tile => groundTypes[tile]), .. map.Islands,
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
