namespace Movra.Engine.Tests;

/// <summary>Base class of tests that need a running game host. It collects the messages that are logged.</summary>
public abstract class HostTest : IDisposable
{
    protected HostTest(HostOptions? options = null)
    {
        // Removes the host of a test whose constructor failed, because such a test is never disposed of.
        if (GameHost.IsRunning)
            GameHost.Current.Dispose();
        Log.Written += OnLog;
        Host = new GameHost(options);
    }

    protected GameHost Host { get; }

    protected List<(LogSeverity Kind, string Text)> Logged { get; } = [];

    public virtual void Dispose()
    {
        Host.Dispose();
        Log.Written -= OnLog;
        if (Directory.Exists(Host.Options.DataFolder))
            Directory.Delete(Host.Options.DataFolder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs frames until an operation on other threads has ended.</summary>
    protected void RunUntilDone(IOperation operation) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Host.RunFrame(0.01f);
        return operation.IsDone;
    }, 10_000));

    private void OnLog(LogSeverity severity, string text)
    {
        lock (Logged)
            Logged.Add((severity, text));
    }
}
