namespace Movra.Engine.Assets;

/// <summary>The checksum that archives have for each file, and PNG pictures for each of their parts.</summary>
public static class Crc32
{
    private const uint Divisor = 0xEDB88320;

    public static uint Of(ReadOnlySpan<byte> bytes)
    {
        var rest = uint.MaxValue;
        foreach (var part in bytes)
        {
            rest ^= part;
            for (var bit = 0; bit < 8; bit++)
                rest = (rest & 1) == 0 ? rest >> 1 : rest >> 1 ^ Divisor;
        }
        return ~rest;
    }
}
