namespace Movra.Engine;

/// <summary>What happens to the program as a whole.</summary>
public sealed class ApplicationState
{
    /// <summary>The program is about to end.</summary>
    public event Action? Quitting;

    /// <summary>The window was minimised or the machine slept (false), or is back (true).</summary>
    public event Action<bool>? FocusChanged;

    public event Action? LowMemory;

    public event Action? ScreenResized;

    public bool IsQuitting { get; private set; }

    public bool HasFocus { get; private set; } = true;

    /// <summary>The frame rate that the window aims for; below 1 for as many as the screen shows.</summary>
    public int TargetFrameRate { get; set; } = -1;

    /// <summary>The window's size in pixels.</summary>
    public int ScreenWidth { get; private set; } = 640;

    public int ScreenHeight { get; private set; } = 1024;

    /// <summary>The game wants a window that is higher than wide (true), or wider than high.</summary>
    public event Action<bool>? OrientationRequested;

    public void RequestOrientation(bool upright) => OrientationRequested?.Invoke(upright);

    /// <summary>Asks the program to end after this frame.</summary>
    public void Quit() => IsQuitRequested = true;

    public bool IsQuitRequested { get; private set; }

    public void SetFocus(bool focus)
    {
        if (HasFocus == focus)
            return;
        HasFocus = focus;
        FocusChanged?.Invoke(focus);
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
