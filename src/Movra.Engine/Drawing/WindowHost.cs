using System.Diagnostics;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Input;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// The program's window and the game that it shows. It steps the game in real time until one of them wants to end.
/// </summary>
public sealed class WindowHost : IDisposable
{
    /// <summary>A shorter one may be a correction of the machine's clock.</summary>
    private static readonly TimeSpan s_minSleep = TimeSpan.FromSeconds(10);

    /// <summary>How long an open window stays empty for a game that gets ready.</summary>
    private static readonly TimeSpan s_maxBlank = TimeSpan.FromSeconds(0.5);

    private static bool s_isDriverKept;

    private readonly Stopwatch _clock = new();
    private (TimeSpan Time, TimeSpan Awake) _lastFrame = (TimeSpan.Zero, AwakeTime.Now);
    private double _nextFrame;
    private PosixSignalRegistration? _hungUp;
    private double _nextLook;
    private int _screenRate;
    private volatile Stopwatch? _open;
    private (DateTime Time, TimeSpan Awake) _lastSeen = (DateTime.UtcNow, AwakeTime.Now);

    public WindowHost(WindowOptions window, HostOptions? game = null, BackgroundStartup? startup = null)
    {
        if (OperatingSystem.IsLinux() && !HasDisplay)
            throw new InvalidOperationException("there is no X11 display to open a window on (DISPLAY is not set)");
        if (OperatingSystem.IsLinux() && !X11.CanConnect())
            throw new InvalidOperationException(
                $"the display {Environment.GetEnvironmentVariable("DISPLAY")} doesn't answer, or libX11 is missing");
        LargeMemory.GiveBack();
        Game = new GameHost((game ?? new HostOptions()) with { HasWindow = true });
        var beginning = startup == null
            ? Task.CompletedTask
            : Task.Factory.StartNew(() => Begin(startup), TaskCreationOptions.LongRunning);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // A minimised window would stand still within the library, instead of resting.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow
            | (window.IsHidden ? 0 : ConfigFlags.VSyncHint)
            | (window.IsSmooth ? ConfigFlags.Msaa4xHint : 0));
        using (new WindowFaults(window.OpenFailed))
            Raylib.InitWindow(window.Width, window.Height, window.Title);
        KeepDriverLoaded();
        try
        {
            if (Raylib.IsWindowReady())
            {
                if (!window.IsHidden)
                    Show();
                startup?.Prepare();
            }
            _open = Stopwatch.StartNew();
            beginning.GetAwaiter().GetResult();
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
        // Escape is the game's back key.
        Raylib.SetExitKey(KeyboardKey.Null);
        Game.Application.SetScreenSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Game.Application.OrientationRequested += Turn;
        Current = this;
    }

    /// <summary>The open window; there is one at a time.</summary>
    public static WindowHost? Current { get; private set; }

    /// <summary>On Linux the window library knows X11 only.</summary>
    public static bool HasDisplay => !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"));

    public GameHost Game { get; }

    /// <summary>Steps the game until it quits or the window is closed.</summary>
    public void Run()
    {
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInstead);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInstead);
        // A terminal that closes tells it twice, the second time while the game ends.
        _hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitInstead);
        _clock.Start();
        while (!Game.Application.IsQuitRequested)
        {
            Step(TakeTime());
            WaitForNextFrame();
        }
    }

    private void Begin(BackgroundStartup startup)
    {
        _clock.Start();
        startup.Launch();
        while (_open is not { } open
            || (!startup.IsReady() && open.Elapsed < s_maxBlank && !Game.Application.IsQuitRequested))
        {
            var seconds = TakeTime();
            // What follows the beginning may need the device.
            if (!startup.IsReady())
                Game.RunFrame(seconds, isSeen: false);
            Thread.Sleep(1);
        }
    }

    /// <summary>The seconds since the last frame, without a sleep that is skipped.</summary>
    private float TakeTime()
    {
        var last = _lastFrame;
        _lastFrame = (_clock.Elapsed, AwakeTime.Now);
        var (time, awake) = (_lastFrame.Time - last.Time, _lastFrame.Awake - last.Awake);
        // On Windows the stopwatch goes on in a sleep, and the clock that doesn't has coarse steps.
        return (float)(time - awake > s_minSleep ? awake : time).TotalSeconds;
    }

    /// <summary>A program that is told to end still saves and closes what it holds.</summary>
    private void QuitInstead(PosixSignalContext signal)
    {
        signal.Cancel = true;
        Game.Application.Quit();
    }

    /// <summary>Reads the window's events, runs one frame of the given length and shows it.</summary>
    public void Step(float seconds)
    {
        Poll();
        FollowWindow();
        Game.RunFrame(seconds);
        if (SceneRenderer.Current.IsOn)
            Raylib.SwapScreenBuffer();
    }

    /// <summary>Draws the present state once more and gives what the window shows.</summary>
    public unsafe Pixels TakeScreenshot()
    {
        // What stands still becomes smoother over some frames.
        for (var i = 0; i < StaticSceneCache.FramesToSmooth; i++)
            SceneRenderer.Current.DrawFrame();
        var (width, height) = (Game.Application.ScreenWidth, Game.Application.ScreenHeight);
        var pixels = new Pixels(width, height);
        // The library turns the rows upside down.
        var read = Rlgl.ReadScreenPixels(width, height);
        for (var row = 0; row < height; row++)
            new ReadOnlySpan<byte>(read + (height - 1 - row) * width * 4, width * 4).CopyTo(
                pixels.Rgba.AsSpan(row * width * 4));
        Raylib.MemFree(read);
        return pixels;
    }

    /// <summary>Writes what the window shows to a PNG file.</summary>
    public void SaveScreenshot(string file) => File.WriteAllBytes(file, TakeScreenshot().ToPng());

    public void Dispose()
    {
        Current = null;
        Game.Dispose();
        Raylib.CloseWindow();
        _hungUp?.Dispose();
    }

    /// <summary>
    /// Closing the window unloads the graphics driver, but a thread that has drawn still calls it when it ends: tests
    /// that open one window after another died of that. One more reference to each of its libraries keeps them where
    /// they are.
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
    /// Shows the window on the main screen, as much larger as the system shows all else there, and smaller where it is
    /// too high: the system would cut it off without telling the library, and its title would be out of reach.
    /// </summary>
    private static void Show()
    {
        Raylib.SetWindowMonitor(0);
        var (corner, screen) = (Raylib.GetMonitorPosition(0), Raylib.GetMonitorHeight(0));
        var (width, height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        // The library has put it in the middle of what the system's bars leave. Once it is seen, the system moves it.
        var hasBars = height >= screen || (int)(Raylib.GetWindowPosition().Y - corner.Y) != (screen - height) / 2;
        // A Mac tells a scale too, but enlarges windows by itself.
        var scale = OperatingSystem.IsMacOS() ? 1 : Math.Max(1, Raylib.GetWindowScaleDPI().Y);
        var wanted = (int)Math.Min(height * scale, screen * (hasBars ? 0.86f : 0.95f));
        if (wanted != height)
        {
            width = width * wanted / height;
            Raylib.SetWindowSize(width, wanted);
            Raylib.SetWindowPosition(
                (int)corner.X + (Raylib.GetMonitorWidth(0) - width) / 2, (int)corner.Y + (screen - wanted) / 2);
        }
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
    }

    private static void Turn(bool upright)
    {
        var (width, height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (height > width != upright && !Raylib.IsWindowFullscreen() && !Raylib.IsWindowMaximized())
            Raylib.SetWindowSize(height, width);
    }

    private void FollowWindow()
    {
        var now = (Time: DateTime.UtcNow, Awake: AwakeTime.Now);
        var slept = now.Time - _lastSeen.Time - (now.Awake - _lastSeen.Awake);
        _lastSeen = now;
        if (slept > s_minSleep)
        {
            Game.Application.SetFocus(false);
            Game.Clock.Skip((float)slept.TotalSeconds);
        }
        var isMinimised = (bool)Raylib.IsWindowMinimized();
        SceneRenderer.Current.IsOn = !isMinimised;
        Game.Application.SetFocus(!isMinimised);
        if (!isMinimised)
            Game.Application.SetScreenSize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }

    /// <summary>A click on the window's close button is told once, by the poll that finds it.</summary>
    private void Poll()
    {
        WindowEvents.Poll();
        if (Raylib.WindowShouldClose())
            Game.Application.Quit();
    }

    /// <summary>
    /// Keeps the wanted frame rate also where the screen doesn't set the pace, and rests while nobody looks.
    /// </summary>
    private void WaitForNextFrame()
    {
        var rate = SceneRenderer.Current.IsOn ? Game.Application.TargetFrameRate : 10;
        // A little above the screen's own rate, or the two would hold each other up.
        if (rate < 1)
            rate = Math.Max(60, FindScreenRate()) + 2;
        _nextFrame = Math.Max(_clock.Elapsed.TotalSeconds, _nextFrame + 1.0 / rate);
        while (_nextFrame - _clock.Elapsed.TotalSeconds is > 0 and var left)
        {
            if (left < 0.001)
                Raylib.WaitTime(left);
            else if (Game.MainThread.Wait(TimeSpan.FromSeconds(left)))
            {
                // An answer is taken at once, not with the next picture: many a screen needs several, one after the
                // other.
                Poll();
                Game.RunFrame(TakeTime(), isSeen: false);
            }
        }
    }

    /// <summary>
    /// The library crashes when it is asked for the rate of a screen that has just been unplugged or switched off. So
    /// it is asked once a second, and only while it knows the screen's size.
    /// </summary>
    private int FindScreenRate()
    {
        if (_clock.Elapsed.TotalSeconds < _nextLook)
            return _screenRate;
        _nextLook = _clock.Elapsed.TotalSeconds + 1;
        var screen = Raylib.GetCurrentMonitor();
        if (Raylib.GetMonitorCount() > 0 && Raylib.GetMonitorWidth(screen) > 0)
            _screenRate = Raylib.GetMonitorRefreshRate(screen);
        return _screenRate;
    }
}
