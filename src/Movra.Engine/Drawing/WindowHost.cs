using System.Diagnostics;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Input;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// The program's window and the game in it. Runs the game in real time until it quits or the window is closed.
/// </summary>
public sealed class WindowHost : IDisposable
{
    /// <summary>
    /// Minimum difference between the elapsed time and <see cref="AwakeTime"/> that counts as sleep of the machine. A
    /// smaller difference may be a correction of the system's clock.
    /// </summary>
    private static readonly TimeSpan s_minSleep = TimeSpan.FromSeconds(10);

    /// <summary>How long the open window may stay empty while the game gets ready.</summary>
    private static readonly TimeSpan s_maxEmptyTime = TimeSpan.FromSeconds(0.5);

    private static bool s_isDriverKept;

    private readonly Stopwatch _clock = new();
    private (TimeSpan Time, TimeSpan Awake) _lastFrame = (TimeSpan.Zero, AwakeTime.Now);
    private double _nextFrame;
    private PosixSignalRegistration? _hangUpHandler;
    private double _nextRateCheck;
    private int _screenRate;
    private volatile Stopwatch? _openTimer;
    private (DateTime Time, TimeSpan Awake) _lastCheck = (DateTime.UtcNow, AwakeTime.Now);

    public WindowHost(WindowOptions windowOptions, HostOptions? hostOptions = null, BackgroundStartup? startup = null)
    {
        if (OperatingSystem.IsLinux() && !HasDisplay)
            throw new InvalidOperationException("there is no X11 display to open a window on (DISPLAY is not set)");
        if (OperatingSystem.IsLinux() && !X11.CanConnect())
            throw new InvalidOperationException(
                $"the display {Environment.GetEnvironmentVariable("DISPLAY")} doesn't answer, or libX11 is missing");
        SystemAllocator.Configure();
        Game = new GameHost((hostOptions ?? new HostOptions()) with { HasWindow = true });
        var startupTask = startup == null
            ? Task.CompletedTask
            : Task.Factory.StartNew(() => RunStartup(startup), TaskCreationOptions.LongRunning);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Without AlwaysRunWindow, Raylib would block the game while the window is minimised.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow
            | (windowOptions.IsHidden ? 0 : ConfigFlags.VSyncHint)
            | (windowOptions.IsAntialiased ? ConfigFlags.Msaa4xHint : 0));
        using (new WindowErrorHandler(windowOptions.OpenFailed))
            Raylib.InitWindow(windowOptions.Width, windowOptions.Height, windowOptions.Title);
        KeepDriverLoaded();
        try
        {
            if (Raylib.IsWindowReady())
            {
                if (!windowOptions.IsHidden)
                    ShowWindow();
                startup?.Prepare();
            }
            _openTimer = Stopwatch.StartNew();
            startupTask.GetAwaiter().GetResult();
            if (!Raylib.IsWindowReady())
                throw new InvalidOperationException("the window can't be opened: it needs OpenGL 3.3");
        }
        catch
        {
            Game.Dispose();
            if (Raylib.IsWindowReady())
                Raylib.CloseWindow();
            throw;
        }
        Raylib.SetWindowMinSize(320, 512);
        // Escape is the game's back key, so it mustn't close the window.
        Raylib.SetExitKey(KeyboardKey.Null);
        Game.Application.SetScreenSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Game.Application.OrientationRequested += SetOrientation;
        Current = this;
    }

    /// <summary>The open window. There can be only one at a time.</summary>
    public static WindowHost? Current { get; private set; }

    /// <summary>Whether there is a display for the window. On Linux the window library supports only X11.</summary>
    public static bool HasDisplay => !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"));

    public GameHost Game { get; }

    /// <summary>Runs the game until it quits or the window is closed.</summary>
    public void Run()
    {
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitGracefully);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitGracefully);
        // A closing terminal sends this signal twice, the second time while the game is ending. So this handler is only
        // removed when the window is disposed.
        _hangUpHandler = PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitGracefully);
        _clock.Start();
        while (!Game.Application.IsQuitRequested)
        {
            RunFrame(MeasureFrame());
            WaitForNextFrame();
        }
    }

    private void RunStartup(BackgroundStartup startup)
    {
        _clock.Start();
        startup.Launch();
        while (_openTimer is not { } timeSinceOpening
            || (!startup.IsReady() && timeSinceOpening.Elapsed < s_maxEmptyTime && !Game.Application.IsQuitRequested))
        {
            var seconds = MeasureFrame();
            // Runs no more frames once the game is ready, because they may need the graphics device.
            if (!startup.IsReady())
                Game.RunFrame(seconds, isDrawn: false);
            Thread.Sleep(1);
        }
    }

    /// <summary>Returns the seconds since the last call, without the time during which the machine slept.</summary>
    private float MeasureFrame()
    {
        var last = _lastFrame;
        _lastFrame = (_clock.Elapsed, AwakeTime.Now);
        var (time, awake) = (_lastFrame.Time - last.Time, _lastFrame.Awake - last.Awake);
        // After sleep, uses AwakeTime, because on Windows the stopwatch doesn't stop during sleep. AwakeTime is too
        // coarse for single frames.
        return (float)(time - awake > s_minSleep ? awake : time).TotalSeconds;
    }

    /// <summary>
    /// Quits the game instead of ending the process at once, so that it can save and close everything.
    /// </summary>
    private void QuitGracefully(PosixSignalContext signal)
    {
        signal.Cancel = true;
        Game.Application.Quit();
    }

    /// <summary>Processes the window's events, runs one frame of the given length and shows it.</summary>
    public void RunFrame(float seconds)
    {
        Poll();
        UpdateWindowState();
        Game.RunFrame(seconds);
        if (SceneRenderer.Current.IsEnabled)
            Raylib.SwapScreenBuffer();
    }

    /// <summary>Draws the current state again and returns the content of the window.</summary>
    public unsafe Bitmap TakeScreenshot()
    {
        // Draws several frames, because each makes the cached image of static objects smoother.
        for (var i = 0; i < StaticSceneCache.FramesToSmooth; i++)
            SceneRenderer.Current.DrawFrame();
        var (width, height) = (Game.Application.ScreenWidth, Game.Application.ScreenHeight);
        var pixels = new Bitmap(width, height);
        // Reverses the rows, because Raylib returns the top row first.
        var data = Rlgl.ReadScreenPixels(width, height);
        for (var row = 0; row < height; row++)
            new ReadOnlySpan<byte>(data + (height - 1 - row) * width * 4, width * 4).CopyTo(
                pixels.Rgba.AsSpan(row * width * 4));
        Raylib.MemFree(data);
        return pixels;
    }

    /// <summary>Saves the content of the window as a PNG file.</summary>
    public void SaveScreenshot(string file) => File.WriteAllBytes(file, TakeScreenshot().ToPng());

    public void Dispose()
    {
        Current = null;
        Game.Dispose();
        Raylib.CloseWindow();
        _hangUpHandler?.Dispose();
    }

    /// <summary>
    /// Keeps the graphics driver loaded by opening its libraries once more. Closing the window would unload them, but
    /// threads that have drawn still call the driver when they end. That crashed tests that open several windows in
    /// turn.
    /// </summary>
    private static void KeepDriverLoaded()
    {
        if (s_isDriverKept || !OperatingSystem.IsLinux())
            return;
        s_isDriverKept = true;
        foreach (var line in File.ReadLines("/proc/self/maps"))
        {
            var path = line[(line.LastIndexOf(' ') + 1)..];
            if (path.Contains(".so")
                && (path.Contains("GL") || path.Contains("glapi") || path.Contains("gallium")
                    || path.Contains("/dri/")))
                NativeLibrary.TryLoad(path, out _);
        }
    }

    /// <summary>
    /// Shows the window on the main screen, at the same scale as other programs. The window gets smaller if it is too
    /// high for the screen. Otherwise the system would cut it off without telling the library, and its title bar could
    /// be out of reach.
    /// </summary>
    private static void ShowWindow()
    {
        Raylib.SetWindowMonitor(0);
        var (monitorPosition, screenHeight) = (Raylib.GetMonitorPosition(0), Raylib.GetMonitorHeight(0));
        var (width, height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        // Detects the system's bars: the library centres a new window between them, so a window that isn't in the
        // middle of the screen means that there are bars. This has to happen before the window is shown, because the
        // system may move it then.
        var hasBars = height >= screenHeight
            || (int)(Raylib.GetWindowPosition().Y - monitorPosition.Y) != (screenHeight - height) / 2;
        // A Mac also reports a scale, but enlarges windows by itself.
        var scale = OperatingSystem.IsMacOS() ? 1 : Math.Max(1, Raylib.GetWindowScaleDPI().Y);
        var targetHeight = (int)Math.Min(height * scale, screenHeight * (hasBars ? 0.86f : 0.95f));
        if (targetHeight != height)
        {
            width = width * targetHeight / height;
            Raylib.SetWindowSize(width, targetHeight);
            Raylib.SetWindowPosition(
                (int)monitorPosition.X + (Raylib.GetMonitorWidth(0) - width) / 2,
                (int)monitorPosition.Y + (screenHeight - targetHeight) / 2);
        }
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
    }

    private static void SetOrientation(bool upright)
    {
        var (width, height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (height > width != upright && !Raylib.IsWindowFullscreen() && !Raylib.IsWindowMaximized())
            Raylib.SetWindowSize(height, width);
    }

    private void UpdateWindowState()
    {
        var now = (Time: DateTime.UtcNow, Awake: AwakeTime.Now);
        var slept = now.Time - _lastCheck.Time - (now.Awake - _lastCheck.Awake);
        _lastCheck = now;
        if (slept > s_minSleep)
        {
            Game.Application.SetVisible(false);
            Game.Clock.Skip((float)slept.TotalSeconds);
        }
        var isMinimised = (bool)Raylib.IsWindowMinimized();
        SceneRenderer.Current.IsEnabled = !isMinimised;
        Game.Application.SetVisible(!isMinimised);
        if (!isMinimised)
            Game.Application.SetScreenSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }

    /// <summary>
    /// Processes the window's events. The library reports a click on the close button only once, so every call has to
    /// check for it.
    /// </summary>
    private void Poll()
    {
        WindowEvents.Poll();
        if (Raylib.WindowShouldClose())
            Game.Application.Quit();
    }

    /// <summary>
    /// Waits until the next frame is due. This limits the frame rate where the screen doesn't, and lowers it while the
    /// window is minimised.
    /// </summary>
    private void WaitForNextFrame()
    {
        var rate = SceneRenderer.Current.IsEnabled ? Game.Application.TargetFrameRate : 10;
        // By default, runs slightly faster than the screen. At equal rates, this wait and the screen's own would delay
        // each other.
        if (rate < 1)
            rate = Math.Max(60, FindScreenRate()) + 2;
        _nextFrame = Math.Max(_clock.Elapsed.TotalSeconds, _nextFrame + 1.0 / rate);
        while (_nextFrame - _clock.Elapsed.TotalSeconds is > 0 and var remaining)
        {
            if (remaining < 0.001)
                Raylib.WaitTime(remaining);
            else if (Game.MainThread.Wait(TimeSpan.FromSeconds(remaining)))
            {
                // Processes replies from the server at once instead of with the next drawn frame, because many screens
                // send several requests in turn.
                Poll();
                Game.RunFrame(MeasureFrame(), isDrawn: false);
            }
        }
    }

    /// <summary>
    /// Returns the refresh rate of the screen. The library crashes if that screen has just been unplugged or switched
    /// off. So the rate is read only once a second, and only if the screen has a size.
    /// </summary>
    private int FindScreenRate()
    {
        if (_clock.Elapsed.TotalSeconds < _nextRateCheck)
            return _screenRate;
        _nextRateCheck = _clock.Elapsed.TotalSeconds + 1;
        var screen = Raylib.GetCurrentMonitor();
        if (Raylib.GetMonitorCount() > 0 && Raylib.GetMonitorWidth(screen) > 0)
            _screenRate = Raylib.GetMonitorRefreshRate(screen);
        return _screenRate;
    }
}
