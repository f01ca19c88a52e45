namespace Movra.Engine.Assets;

/// <summary>The CRC-32 checksum, which zip archives store for each file and PNG images for each chunk.</summary>
public static class Crc32
{
    private const uint Polynomial = 0xEDB88320;

    public static uint Compute(ReadOnlySpan<byte> bytes)
    {
        var crc = uint.MaxValue;
        foreach (var value in bytes)
        {
            crc ^= value;
            for (var bit = 0; bit < 8; bit++)
                crc = (crc & 1) == 0 ? crc >> 1 : crc >> 1 ^ Polynomial;
        }
        return ~crc;
    }
}
