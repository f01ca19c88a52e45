using System.Net;
using System.Text.Json;
using System.Text.Json.Nodes;
using Movra.Server;

var port = 8080;
string? databaseFile = null, initialDataFile = null, runningEvent = null;
var stage = "new";
// By default, reads the content from the folder into which the build packs it.
var content = Path.GetFullPath("../../../content/download", AppContext.BaseDirectory);
for (var i = 0; i + 1 < args.Length; i += 2)
{
    switch (args[i])
    {
        case "--port" when int.TryParse(args[i + 1], out port) && port is >= 0 and <= IPEndPoint.MaxPort: break;
        case "--data": databaseFile = args[i + 1]; break;
        case "--content": content = args[i + 1]; break;
        case "--begin" when File.Exists(args[i + 1]): initialDataFile = args[i + 1]; break;
        case "--stage": stage = args[i + 1]; break;
        case "--during": runningEvent = args[i + 1]; break;
        default: return Usage();
    }
}
if (args.Length % 2 != 0)
    return Usage();
if (!Directory.Exists(content))
    return Fail($"there is no packed content in {content}; \"dotnet build content\" packs it");

try
{
    var options = new LoopbackOptions
    {
        Port = port, DatabaseFile = databaseFile, ContentFolder = content,
        InitialData = ReadInitialData(initialDataFile), Stage = stage,
        RunningEvent = runningEvent,
        IsStandalone = true,
    };
    await using var server = await LoopbackServer.StartAsync(options);
    Console.WriteLine($"The game server listens on {server.Address}");
    await server.WaitForShutdownAsync();
    return 0;
}
catch (Exception fault) when (LoopbackServer.IsEnvironmentError(fault))
{
    return Fail(fault.Message);
}

static JsonObject? ReadInitialData(string? file)
{
    try
    {
        return file == null ? null : JsonSerializer.Deserialize<JsonObject>(File.ReadAllText(file));
    }
    catch (JsonException fault)
    {
        throw new InvalidDataException($"{file} holds no JSON object: {fault.Message}");
    }
}

static int Fail(string reason)
{
    Console.Error.WriteLine($"The game server can't start: {reason}");
    return 1;
}

static int Usage()
{
    Console.Error.WriteLine(
        "Usage: Movra.Server [--port N] [--data FILE] [--content FOLDER] [--stage NAME] [--during EVENT] [--begin FILE]");
    return 2;
}
