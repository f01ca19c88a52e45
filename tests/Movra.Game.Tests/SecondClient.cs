using System.Collections.Concurrent;
using System.Diagnostics;
using Movra.Game.Tests.City;

namespace Movra.Game.Tests;

/// <summary>Starts a second client on a test's server. A bot plays in this client and prints its progress.</summary>
internal sealed class SecondClient : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-second-").FullName;
    private readonly ConcurrentQueue<string> _lines = new();
    private readonly Process _program;

    public SecondClient(string scenario, Uri server)
    {
        _program = Process.Start(Bot.CreateStartInfo(scenario, "--data", _folder, "--server", $"{server}"))!;
        _program.OutputDataReceived += RecordLine;
        _program.ErrorDataReceived += RecordLine;
        _program.BeginOutputReadLine();
        _program.BeginErrorReadLine();
    }

    /// <summary>
    /// Runs the test's own client until the bot has printed a line with the given prefix, and returns the rest of
    /// that line.
    /// </summary>
    public string WaitForLine(string prefix, Action<Func<bool>, float> waitFor)
    {
        var (watch, stepCount) = (Stopwatch.StartNew(), 0);
        waitFor(() =>
        {
            // Restarts the limit of two minutes whenever the bot reports its next step.
            if (stepCount != (stepCount = _lines.Count(line => line.StartsWith("road", StringComparison.Ordinal))))
                watch.Restart();
            return FindLastLine(prefix) != null || _program.HasExited || watch.Elapsed.TotalMinutes > 2;
        }, float.MaxValue);
        Bot.AssertNoErrors(string.Join('\n', _lines));
        return FindLastLine(prefix)?[prefix.Length..]
            ?? throw new TimeoutException("the bot got no further than: " + FindLastLine("road"));
    }

    public void Dispose()
    {
        _program.Kill();
        _program.WaitForExit();
        _program.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private string? FindLastLine(string prefix) =>
        _lines.LastOrDefault(line => line.StartsWith(prefix, StringComparison.Ordinal));

    private void RecordLine(object sender, DataReceivedEventArgs line) => _lines.Enqueue(line.Data ?? "");
}
