using System.IO.Compression;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>
/// Runs a server with the real tables and a signed-in player. Time passes only when a test calls <see cref="Advance"/>.
/// </summary>
internal sealed class TestGame : IAsyncDisposable
{
    /// <summary>The folder of packed content that clients download.</summary>
    public static readonly string DownloadFolder =
        typeof(TestGame).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(attribute => attribute.Key == "Downloads").Value!;

    private readonly LoopbackServer _server;
    private readonly TestClock _clock;
    private readonly JsonObject _initialData;

    private TestGame(LoopbackServer server, TestClock clock, JsonObject initialData, TestClient client)
    {
        _initialData = initialData;
        _server = server;
        _clock = clock;
        Client = client;
    }

    public TestClient Client { get; }

    public long Now => _clock.GetUtcNow().ToUnixTimeSeconds();

    /// <param name="initialData">JSON that is merged into the new player's data.</param>
    public static async Task<TestGame> Start(string initialData = "{}", string startingState = "new",
        string? runningEvent = null)
    {
        var (clock, data) = (new TestClock(), JsonNode.Parse(initialData)!.AsObject());
        var server = await LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = DownloadFolder, Clock = clock, InitialData = data,
                Stage = startingState,
                RunningEvent = runningEvent });
        return new TestGame(server, clock, data, await TestClient.SignIn(server));
    }

    /// <summary>Returns one of the tables that clients download.</summary>
    public static JsonObject Table(string name) => Tables().First(table => table.Name == name).Rows;

    /// <param name="bundle">"script" for the game's tables, or a language such as "English" for its texts.</param>
    public static IEnumerable<(string Name, JsonObject Rows)> Tables(string bundle = "script")
    {
        using var archive =
            ZipFile.OpenRead(Directory.GetFiles(DownloadFolder, bundle + "_*.zip", SearchOption.AllDirectories)
                .MaxBy(File.GetLastWriteTimeUtc)!);
        foreach (var entry in archive.Entries)
        {
            using var table = entry.Open();
            yield return (Path.GetFileNameWithoutExtension(entry.Name), JsonNode.Parse(table)!.AsObject());
        }
    }

    /// <summary>Signs in another new player. The JSON is merged into his data.</summary>
    public Task<TestClient> AddPlayer(string initialData)
    {
        _initialData.Clear();
        foreach (var (key, value) in JsonNode.Parse(initialData)!.AsObject())
            _initialData[key] = value?.DeepClone();
        return TestClient.SignIn(_server, Guid.NewGuid().ToString());
    }

    /// <summary>Lets time pass, and runs the jobs that were scheduled for this time.</summary>
    public void Advance(long seconds)
    {
        _clock.Time += TimeSpan.FromSeconds(seconds);
        InTransaction(_ => 0);
    }

    /// <summary>Reads or changes the server's data directly. The first player has the id 1.</summary>
    public T InTransaction<T>(Func<Transaction, T> action) => _server.Transactions.Run(action);

    public void InTransaction(Action<Transaction> action) => _server.Transactions.Run(action);

    /// <summary>Sends an action that has to succeed, and returns the "info" of its reply.</summary>
    public Task<JsonNode> CallOk(string method, params (string Key, object Value)[] fields) =>
        Client.CallOk(method, fields);

    /// <summary>Sends an action and returns "ok", or the error code if the server refuses it.</summary>
    public async Task<string> CallForCode(string method, params (string Key, object Value)[] fields) =>
        (string)(await Client.Call(method, fields))["msg"]!;

    /// <summary>Returns the player's data as a client receives it after signing in.</summary>
    public Task<JsonNode> GetPlayerData() => Client.CallOk("IndexAction.run");

    /// <summary>Returns a number from the player's data by its dotted path, or 0 if the path doesn't exist.</summary>
    public async Task<int> GetNumber(string path)
    {
        var value = await GetPlayerData();
        foreach (var key in path.Split('.'))
            value = (value as JsonObject)?[key]!;
        return value == null ? 0 : (int)value;
    }

    /// <summary>Parses request fields written like a URL's query, such as "id=1&amp;num=2".</summary>
    public static (string, object)[] Fields(string query) =>
        [.. query.Split('&', StringSplitOptions.RemoveEmptyEntries).Select(field => field.Split('='))
            .Select(pair => (pair[0], (object)pair[1]))];

    public async ValueTask DisposeAsync()
    {
        Client.Dispose();
        await _server.DisposeAsync();
    }
}
