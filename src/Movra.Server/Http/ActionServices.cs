using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What actions may use besides the player's own data.</summary>
internal sealed record ActionServices(
    GameTables Tables, Accounts Accounts, ServerAddress Address, StartupFiles Files, SocketHub Sockets, JsonObject? Beginning, ILogger Log);
