/*
 * Times three server starts and then single transactions on the last server. Start and Stop block
 * until the server is ready or disposed, so only one server runs at a time. The local function
 * Time wraps each piece of work in a transaction of its own, so the printed times include the cost
 * of the transaction.
 */
using System.Diagnostics;
using Movra.Engine;
using Movra.Server;

namespace Movra.Benchmarks.Server;

/// <summary>
/// Measures starts and transactions of the loopback server in a world of 2,000 lords, with a database file.
/// </summary>
public static class ServerBenchmarks
{
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("movra-server-").FullName;
        // The first start also pays for loading and compiling the code. It has its own database
        // file, so that the next start has to create a world too.
        Stop(Start("first start in a process, with a new world", folder, "first.db"));
        Stop(Start("another start, with a new world", folder, "players.db"));
        // Opens the file that the previous server left behind, so the world is already there.
        var server = Start("another start, with an existing world", folder, "players.db");
        // Set before the player is created, because the benchmarks below need an advanced one.
        server.SetStartingState("late", null);
        var (id, home) =
            server.Transactions.Run(tx => Player.Create(tx) is var player ? (player.Id, player.Place) : default);
        // Goes up with each run, so that each transaction asks for an NPC that the earlier ones
        // didn't load.
        var npcId = Lords.FirstNpcId;

        Time("an advanced player loaded and saved", tx => tx.GetPlayer(id).RecordRequest());
        Time("an NPC loaded for the first time", tx => tx.GetPlayer(npcId++));
        Time("the cells of an area", tx => tx.Cells.In(Area.Around(home.Kingdom, home.X, home.Y)));
        // Includes finding the lord behind each standing, not just the ranking itself.
        Time("a page of lords",
            tx => Page(tx, RankingQuery.OfLords("kills", 1))
                .ConvertAll(standing => tx.Lords.Find(standing.ParticipantId)));
        Time("a page of alliances", tx =>
            Page(tx, RankingQuery.OfAlliances("power", 1))
                .ConvertAll(standing => Alliance.Find(tx, standing.ParticipantId)!.GetRecord()));
        Stop(server);
        Directory.Delete(folder, recursive: true);

        void Time(string name, Action<Transaction> work) =>
            Benchmark.PrintShortestTime(name, () => server.Transactions.Run(work));
    }

    /// <summary>
    /// Takes the first 20 standings, starting at 0.
    /// </summary>
    private static List<Standing> Page(Transaction tx, RankingQuery query) => Rankings.Page(tx, query, 0, 20);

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
