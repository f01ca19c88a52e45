namespace Movra.Engine.Drawing;

public sealed record WindowOptions
{
    public string Title { get; init; } = "Movra";

    public int Width { get; init; } = 640;

    public int Height { get; init; } = 1024;

    /// <summary>Draws as always but is never shown: for tests and pictures.</summary>
    public bool IsHidden { get; init; }

    /// <summary>Smooths edges with several samples a pixel.</summary>
    public bool IsSmooth { get; init; } = true;
}
