namespace Movra.Game;

/// <summary>A file in a zip bundle, read as bytes.</summary>
public sealed class ZipBinary : Asset
{
    public byte[] bytes { get; init; } = [];
}
