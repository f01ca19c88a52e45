using System.IO.Compression;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>A signed-in player of a server with the real tables, in a time that only tests move.</summary>
internal sealed class TestGame : IAsyncDisposable
{
    /// <summary>The packed content, as clients download it.</summary>
    public static readonly string Downloads = typeof(TestGame).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(data => data.Key == "Downloads").Value!;

    private readonly LoopbackServer _server;
    private readonly TestClock _clock;
    private readonly JsonObject _beginning;

    private TestGame(LoopbackServer server, TestClock clock, JsonObject beginning, TestClient client)
    {
        _beginning = beginning;
        _server = server;
        _clock = clock;
        Client = client;
    }

    public TestClient Client { get; }

    public long Now => _clock.GetUtcNow().ToUnixTimeSeconds();

    /// <param name="beginning">What the player has besides the usual.</param>
    public static async Task<TestGame> Start(string beginning = "{}", string stage = "new", string? runningEvent = null)
    {
        var (clock, data) = (new TestClock(), JsonNode.Parse(beginning)!.AsObject());
        var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = Downloads, Clock = clock, InitialData = data, Stage = stage,
                RunningEvent = runningEvent });
        return new TestGame(server, clock, data, await TestClient.SignIn(server));
    }

    /// <summary>One of the game's tables, as clients download it.</summary>
    public static JsonObject Table(string name) => Tables().First(table => table.Name == name).Rows;

    /// <param name="bundle">A language's holds its texts.</param>
    public static IEnumerable<(string Name, JsonObject Rows)> Tables(string bundle = "script")
    {
        using var packed =
            ZipFile.OpenRead(Directory.GetFiles(Downloads, bundle + "_*.zip", SearchOption.AllDirectories)
                .MaxBy(File.GetLastWriteTimeUtc)!);
        foreach (var entry in packed.Entries)
        {
            using var table = entry.Open();
            yield return (Path.GetFileNameWithoutExtension(entry.Name), JsonNode.Parse(table)!.AsObject());
        }
    }

    /// <summary>Signs in a further player, who has a beginning of his own.</summary>
    public Task<TestClient> Join(string beginning)
    {
        _beginning.Clear();
        foreach (var (key, value) in JsonNode.Parse(beginning)!.AsObject())
            _beginning[key] = value?.DeepClone();
        return TestClient.SignIn(_server, Guid.NewGuid().ToString());
    }

    /// <summary>Lets time pass, and what the agenda has for it happen.</summary>
    public void Advance(long seconds)
    {
        _clock.Time += TimeSpan.FromSeconds(seconds);
        InTransaction(_ => 0);
    }

    /// <summary>Looks behind the actions, or sets up what none of them can. The first player has the id 1.</summary>
    public T InTransaction<T>(Func<Transaction, T> work) => _server.Transactions.Run(work);

    public void InTransaction(Action<Transaction> work) => _server.Transactions.Run(work);

    public Task<JsonNode> Ok(string method, params (string Key, object Value)[] fields) => Client.Ok(method, fields);

    /// <summary>The code with which an action is refused.</summary>
    public async Task<string> Refused(string method, params (string Key, object Value)[] fields) =>
        (string)(await Client.Call(method, fields))["msg"]!;

    /// <summary>The player's data as a client that signs in now gets it.</summary>
    public Task<JsonNode> Player() => Client.Ok("IndexAction.run");

    /// <summary>A number of the player's data by its dotted path; 0 where there is none.</summary>
    public async Task<int> Number(string path)
    {
        var node = await Player();
        foreach (var part in path.Split('.'))
            node = (node as JsonObject)?[part]!;
        return node == null ? 0 : (int)node;
    }

    /// <summary>Request fields written as in an address.</summary>
    public static (string, object)[] Fields(string text) =>
        [.. text.Split('&', StringSplitOptions.RemoveEmptyEntries).Select(field => field.Split('='))
            .Select(pair => (pair[0], (object)pair[1]))];

    public async ValueTask DisposeAsync()
    {
        Client.Dispose();
        await _server.DisposeAsync();
    }
}
