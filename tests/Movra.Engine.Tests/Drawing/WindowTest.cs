using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

/// <summary>Base class of tests that draw in a real but hidden window. A test fails if an error is logged.</summary>
public abstract class WindowTest : IDisposable
{
    private readonly Lazy<WindowHost> _window;
    private readonly List<string> _errors = [];

    protected WindowTest(int width = 64, int height = 96)
    {
        _window = new(() => new WindowHost(new WindowOptions { Width = width, Height = height, IsHidden = true }));
        Log.Written += OnLog;
    }

    /// <summary>The test's window, which is created when it is first used.</summary>
    protected WindowHost Window => _window.Value;

    /// <summary>Draws a frame and returns what the camera sees as a small square picture.</summary>
    protected Bitmap TakePicture(Camera camera, int size = 32)
    {
        camera.Target = new RenderTexture(size, size);
        Window.RunFrame(0);
        return camera.Target.ReadPixels();
    }

    public void Dispose()
    {
        if (_window.IsValueCreated)
            Window.Dispose();
        Log.Written -= OnLog;
        GC.SuppressFinalize(this);
        Assert.Empty(_errors);
    }

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity is LogSeverity.Error or LogSeverity.Exception)
            _errors.Add(text);
    }
}
