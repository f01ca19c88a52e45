using Movra.Engine;

namespace Movra.Engine.Tests;

/// <summary>Base of tests that need a running host; notes what was logged.</summary>
public abstract class HostTest : IDisposable
{
    protected HostTest()
    {
        Log.Written += OnLog;
        Host = new GameHost();
    }

    protected GameHost Host { get; }

    protected List<(LogKind Kind, string Text)> Logged { get; } = [];

    public virtual void Dispose()
    {
        Host.Dispose();
        Log.Written -= OnLog;
        GC.SuppressFinalize(this);
    }

    private void OnLog(LogKind kind, string text)
    {
        lock (Logged)
            Logged.Add((kind, text));
    }
}
