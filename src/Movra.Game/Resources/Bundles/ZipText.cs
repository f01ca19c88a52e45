namespace Movra.Game;

/// <summary>One entry of a zip bundle as text.</summary>
public sealed class ZipText : Asset
{
    public string text { get; init; } = "";
}
