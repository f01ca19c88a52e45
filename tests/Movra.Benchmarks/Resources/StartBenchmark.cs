using System.Diagnostics;

namespace Movra.Benchmarks.Resources;

/// <summary>
/// Measures how long a new player waits for the login and for the city. Starts the program with ./run and taps as soon
/// as the login is drawn. Needs a display and xdotool.
/// </summary>
public static class StartBenchmark
{
    private const int Runs = 5;

    public static void Run()
    {
        // The first start isn't measured, because it may have to build the program.
        Start();
        var starts = Enumerable.Range(0, Runs).Select(static _ => Start()).ToList();
        Print("from the start to the login", starts.Select(static start => start.Login));
        Print("from the start to the city", starts.Select(static start => start.City));
        Print("processor time of all threads until then", starts.Select(static start => start.Processor));
    }

    private static (TimeSpan Login, TimeSpan City, TimeSpan Processor) Start()
    {
        var dataFolder = Directory.CreateTempSubdirectory("movra-start-").FullName;
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(
            new ProcessStartInfo(FindScript(), ["--data", dataFolder]) { RedirectStandardOutput = true })!;
        try
        {
            var login = WaitFor("the login is on the screen");
            // Taps several times: the window misses a tap that begins and ends within one frame, and frames are long on
            // a busy machine.
            var taps = string.Concat(Enumerable.Repeat(" mousedown 1 sleep 0.1 mouseup 1 sleep 0.05", 8));
            using var tapping = Process.Start(
                "xdotool", $"search --all --pid {game.Id} --name Movra mousemove --window %1 320 836{taps}");
            var times = (login, WaitFor("the city is on the screen"), game.TotalProcessorTime);
            tapping.WaitForExit();
            return times;
        }
        finally
        {
            game.Kill();
            game.WaitForExit();
            Directory.Delete(dataFolder, recursive: true);
        }

        TimeSpan WaitFor(string text)
        {
            while (game.StandardOutput.ReadLineAsync().WaitAsync(TimeSpan.FromMinutes(5)).Result is { } line)
                if (line.EndsWith(text, StringComparison.Ordinal))
                    return watch.Elapsed;
            throw new InvalidOperationException("the game ended before " + text);
        }
    }

    private static string FindScript()
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
            if (Path.Combine(folder, "run") is var script && File.Exists(script))
                return script;
        throw new FileNotFoundException("the script run isn't above the benchmarks");
    }

    private static void Print(string name, IEnumerable<TimeSpan> times)
    {
        var seconds = times.Select(static time => time.TotalSeconds).Order().ToList();
        Console.WriteLine(
            FormattableString.Invariant($"{name}: {seconds[0]:F2} s at best, {seconds[Runs / 2]:F2} s usually"));
    }
}
