using System.Collections.Concurrent;
using System.Diagnostics;
using Movra.Game.Tests.City;

namespace Movra.Game.Tests;

/// <summary>The real program on a test's server, with a player in it who writes down how far he has come.</summary>
internal sealed class SecondClient : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-second-").FullName;
    private readonly ConcurrentQueue<string> _lines = new();
    private readonly Process _program;

    public SecondClient(string stage, Uri server)
    {
        _program = Process.Start(Bot.Program(stage, "--data", _folder, "--server", $"{server}"))!;
        _program.OutputDataReceived += Note;
        _program.ErrorDataReceived += Note;
        _program.BeginOutputReadLine();
        _program.BeginErrorReadLine();
    }

    /// <summary>
    /// Lets the test's own client run until the player has written a line that begins so, and gives the rest of it.
    /// </summary>
    public string Await(string mark, Action<Func<bool>, float> waitFor)
    {
        var (watch, count) = (Stopwatch.StartNew(), 0);
        waitFor(() =>
        {
            // He has two minutes for each step, however many there are.
            if (count != (count = _lines.Count(line => line.StartsWith("road", StringComparison.Ordinal))))
                watch.Restart();
            return Line(mark) != null || _program.HasExited || watch.Elapsed.TotalMinutes > 2;
        }, float.MaxValue);
        Bot.AssertNoFault(string.Join('\n', _lines));
        return Line(mark)?[mark.Length..] ?? throw new TimeoutException("he got no further than: " + Line("road"));
    }

    public void Dispose()
    {
        _program.Kill();
        _program.WaitForExit();
        _program.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private string? Line(string beginning) =>
        _lines.LastOrDefault(line => line.StartsWith(beginning, StringComparison.Ordinal));

    private void Note(object sender, DataReceivedEventArgs line) => _lines.Enqueue(line.Data ?? "");
}
