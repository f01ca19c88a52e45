using System.Diagnostics;
using Movra.Engine;
using Movra.Server;

namespace Movra.Benchmarks.Server;

/// <summary>The loopback server's turns in a world of 2,000 lords, on a database file.</summary>
public static class ServerBenchmarks
{
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("movra-server-").FullName;
        Stop(Start("the first start of a process, with founding", folder, "first.db"));
        Stop(Start("a further start, with founding", folder, "players.db"));
        var server = Start("a further start, without", folder, "players.db");
        server.Prepare("late", null);
        var (id, home) =
            server.Transactions.Run(tx => Player.Create(tx) is var player ? (player.Id, player.Place) : default);
        var seeded = Lords.FirstNpcId;

        Time("a late player loaded and saved", tx => tx.PlayerOf(id).Visit());
        Time("a seeded lord's first load", tx => tx.PlayerOf(seeded++));
        Time("the cells of an area", tx => tx.Cells.In(Area.Around(home.Kingdom, home.X, home.Y)));
        Time("a page of lords",
            tx => Page(tx, RankingQuery.OfLords("kills", 1)).ConvertAll(place => tx.Lords.Find(place.ParticipantId)));
        Time("a page of alliances", tx =>
            Page(tx, RankingQuery.OfAlliances("power", 1))
                .ConvertAll(place => Alliance.Find(tx, place.ParticipantId)!.Record()));
        Stop(server);
        Directory.Delete(folder, recursive: true);

        void Time(string name, Action<Transaction> work) => Benchmark.Time(name, () => server.Transactions.Run(work));
    }

    private static List<Standing> Page(Transaction tx, RankingQuery list) => Rankings.Page(tx, list, 0, 20);

    private static LoopbackServer Start(string name, string folder, string file)
    {
        var start = Stopwatch.GetTimestamp();
        var server = LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = Path.Combine(new HostOptions().ContentFolder, "..", "download"),
            DatabaseFile = Path.Combine(folder, file),
        }).GetAwaiter().GetResult();
        Console.WriteLine(
            FormattableString.Invariant($"{name}: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:F0} ms"));
        return server;
    }

    private static void Stop(LoopbackServer server) => server.DisposeAsync().AsTask().Wait();
}
