using System.Net;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Movra.Server;

var port = 8080;
JsonObject? beginning = null;
string? data = null;
// Where the build packs it, seen from where it puts this program.
var content = Path.GetFullPath("../../../content/download", AppContext.BaseDirectory);
for (var i = 0; i + 1 < args.Length; i += 2)
{
    switch (args[i])
    {
        case "--port" when int.TryParse(args[i + 1], out port) && port is >= 0 and <= IPEndPoint.MaxPort: break;
        case "--data": data = args[i + 1]; break;
        case "--content": content = args[i + 1]; break;
        case "--begin" when File.Exists(args[i + 1]): beginning = JsonNode.Parse(File.ReadAllText(args[i + 1]))!.AsObject(); break;
        default: return Usage();
    }
}
if (args.Length % 2 != 0)
    return Usage();
if (!Directory.Exists(content))
    return Fail($"there is no packed content in {content}; \"dotnet build content\" packs it");

var options = new LoopbackOptions { Port = port, DatabaseFile = data, ContentFolder = content, Beginning = beginning, IsProgram = true };
try
{
    await using var server = await LoopbackServer.StartAsync(options);
    Console.WriteLine($"The game server listens on {server.Address}");
    await server.WaitForShutdownAsync();
    return 0;
}
catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or SqliteException)
{
    return Fail(fault.Message);
}

static int Fail(string why)
{
    Console.Error.WriteLine($"The game server can't start: {why}");
    return 1;
}

static int Usage()
{
    Console.Error.WriteLine("Usage: Movra.Server [--port N] [--data FILE] [--content FOLDER] [--begin FILE]");
    return 2;
}
