using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

/// <summary>Base of tests that draw in a real, hidden window; fails them for anything logged as an error.</summary>
public abstract class WindowTest : IDisposable
{
    private readonly Lazy<WindowHost> _window;
    private readonly List<string> _errors = [];

    protected WindowTest(int width = 64, int height = 96)
    {
        _window = new(() => new WindowHost(new WindowOptions { Width = width, Height = height, IsHidden = true }));
        Log.Written += OnLog;
    }

    protected WindowHost Window => _window.Value;

    /// <summary>Draws a frame of what a camera sees into a small square picture.</summary>
    protected Pixels Picture(Camera camera, int size = 32)
    {
        camera.Target = new RenderTexture(size, size);
        Window.Step(0);
        return camera.Target.Read();
    }

    public void Dispose()
    {
        if (_window.IsValueCreated)
            Window.Dispose();
        Log.Written -= OnLog;
        GC.SuppressFinalize(this);
        Assert.Empty(_errors);
    }

    private void OnLog(LogKind kind, string text)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            _errors.Add(text);
    }
}
