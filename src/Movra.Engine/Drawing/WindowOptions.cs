namespace Movra.Engine.Drawing;

public sealed record WindowOptions
{
    public string Title { get; init; } = "Movra";

    public int Width { get; init; } = 640;

    public int Height { get; init; } = 1024;

    /// <summary>Draws as always but is never shown: for tests and pictures.</summary>
    public bool IsHidden { get; init; }

    /// <summary>
    /// Smooths the edges of what moves too, with several samples a pixel. It triples the work of a machine that draws
    /// without a graphics card; what stands still is smooth either way.
    /// </summary>
    public bool IsSmooth { get; init; }

    /// <summary>
    /// Is told why there can't be a window, and has to end the program: the window library would crash next. Without
    /// it, it does.
    /// </summary>
    public Action<string>? OpenFailed { get; init; }
}
