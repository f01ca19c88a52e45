namespace Movra.Engine.Drawing;

public sealed record WindowOptions
{
    public string Title { get; init; } = "Movra";

    public int Width { get; init; } = 640;

    public int Height { get; init; } = 1024;

    /// <summary>Whether the window stays invisible, for tests and screenshots. It is drawn as usual.</summary>
    public bool IsHidden { get; init; }

    /// <summary>
    /// Whether to smooth the edges of moving objects too, with several samples per pixel. This triples the work on a
    /// machine without a graphics card. Static objects are smooth in any case.
    /// </summary>
    public bool IsAntialiased { get; init; }

    /// <summary>
    /// Called with the reason if the window can't be opened. It has to end the program, because the window library
    /// crashes right afterwards.
    /// </summary>
    public Action<string>? OpenFailed { get; init; }
}
