namespace Movra.Engine.Tests;

/// <summary>Base of tests that need a running host; notes what was logged.</summary>
public abstract class HostTest : IDisposable
{
    protected HostTest(HostOptions? options = null)
    {
        // A test whose start failed is never disposed of; the others have nothing to do with it.
        if (GameHost.IsRunning)
            GameHost.Current.Dispose();
        Log.Written += OnLog;
        Host = new GameHost(options);
    }

    protected GameHost Host { get; }

    protected List<(LogKind Kind, string Text)> Logged { get; } = [];

    public virtual void Dispose()
    {
        Host.Dispose();
        Log.Written -= OnLog;
        if (Directory.Exists(Host.Options.DataFolder))
            Directory.Delete(Host.Options.DataFolder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs frames until work on other threads has ended.</summary>
    protected void Finish(IOperation operation) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Host.RunFrame(0.01f);
        return operation.IsDone;
    }, 10_000));

    private void OnLog(LogKind kind, string text)
    {
        lock (Logged)
            Logged.Add((kind, text));
    }
}
