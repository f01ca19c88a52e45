using System.Text.Json.Nodes;
using Movra.Server;

var port = 8080;
JsonObject? beginning = null;
string? data = null, content = Path.Combine("artifacts", "content", "download");
for (var i = 0; i + 1 < args.Length; i += 2)
{
    switch (args[i])
    {
        case "--port" when int.TryParse(args[i + 1], out port): break;
        case "--data": data = args[i + 1]; break;
        case "--content": content = args[i + 1]; break;
        case "--begin" when File.Exists(args[i + 1]): beginning = JsonNode.Parse(File.ReadAllText(args[i + 1]))!.AsObject(); break;
        default: return Usage();
    }
}
if (args.Length % 2 != 0)
    return Usage();

var options = new LoopbackOptions { Port = port, DatabaseFile = data, ContentFolder = content, Beginning = beginning, IsProgram = true };
await using var server = await LoopbackServer.StartAsync(options);
Console.WriteLine($"The game server listens on {server.Address}");
await server.WaitForShutdownAsync();
return 0;

static int Usage()
{
    Console.Error.WriteLine("Usage: Movra.Server [--port N] [--data FILE] [--content FOLDER] [--begin FILE]");
    return 2;
}
