namespace Movra.Game;

/// <summary>One entry of a zip bundle as bytes.</summary>
public sealed class ZipBinary : Asset
{
    public byte[] bytes { get; init; } = [];
}
