namespace Movra.Engine;

/// <summary>The state of the whole program, with events for its changes.</summary>
public sealed class ApplicationState
{
    /// <summary>Raised when the program is about to end.</summary>
    public event Action? Quitting;

    /// <summary>
    /// Raised with false when the window is minimised or the machine has slept, and with true when the game continues.
    /// </summary>
    public event Action<bool>? VisibilityChanged;

    public event Action? LowMemory;

    public event Action? ScreenResized;

    public bool IsQuitting { get; private set; }

    /// <summary>Whether the window isn't minimised.</summary>
    public bool IsVisible { get; private set; } = true;

    /// <summary>The intended frame rate. If it is below 1, the screen's refresh rate is used.</summary>
    public int TargetFrameRate { get; set; } = -1;

    /// <summary>Width of the window in pixels.</summary>
    public int ScreenWidth { get; private set; } = 640;

    public int ScreenHeight { get; private set; } = 1024;

    /// <summary>Raised when the game wants an upright window (true) or a wide one (false).</summary>
    public event Action<bool>? OrientationRequested;

    public void RequestOrientation(bool upright) => OrientationRequested?.Invoke(upright);

    /// <summary>Asks the window to end the program after the current frame.</summary>
    public void Quit() => IsQuitRequested = true;

    public bool IsQuitRequested { get; private set; }

    public void SetVisible(bool focus)
    {
        if (IsVisible == focus)
            return;
        IsVisible = focus;
        VisibilityChanged?.Invoke(focus);
    }

    public void SetScreenSize(int width, int height)
    {
        if ((ScreenWidth, ScreenHeight) == (width, height) || width <= 0 || height <= 0)
            return;
        (ScreenWidth, ScreenHeight) = (width, height);
        ScreenResized?.Invoke();
    }

    public void ReportLowMemory() => LowMemory?.Invoke();

    internal void BeginQuit()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        Quitting?.Invoke();
    }
}
