namespace Movra.Game;

/// <summary>A file in a zip bundle, read as text.</summary>
public sealed class ZipText : Asset
{
    public string text { get; init; } = "";
}
