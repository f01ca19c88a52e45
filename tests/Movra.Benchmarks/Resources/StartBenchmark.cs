using System.Diagnostics;

namespace Movra.Benchmarks.Resources;

/// <summary>The whole program in a window, from its first instruction until players can sign in.</summary>
public static class StartBenchmark
{
    private const int Runs = 5;

    public static void Run()
    {
        var folder = Path.Combine(AppContext.BaseDirectory, "..", "..", "Movra.Desktop", Path.GetFileName(AppContext.BaseDirectory.TrimEnd('/', '\\')));
        var data = Directory.CreateTempSubdirectory("movra-start-").FullName;
        var times = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            var watch = Stopwatch.StartNew();
            using var game = Process.Start(new ProcessStartInfo(Path.Combine(folder, "movra"), ["--data", data]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            game.ErrorDataReceived += static (_, line) => Console.Error.WriteLine(line.Data);
            game.BeginErrorReadLine();
            while (game.StandardOutput.ReadLine() is { } line && !line.Contains("resource manager start ok"))
            {
            }
            times.Add(watch.Elapsed.TotalSeconds);
            game.Kill();
            game.WaitForExit();
        }
        Directory.Delete(data, recursive: true);
        times.Sort();
        Console.WriteLine(FormattableString.Invariant($"from the start to the login: {times[0]:F2} s at best, {times[Runs / 2]:F2} s usually"));
    }
}
