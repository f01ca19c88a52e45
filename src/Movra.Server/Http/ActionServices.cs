namespace Movra.Server;

/// <summary>What turns may use besides the database.</summary>
internal sealed record ActionServices(
    GameTables Tables, SteadyClock Clock, Accounts Accounts, ServerAddress Address, StartupFiles Files,
    SocketHub Sockets,
    LoopbackOptions Options, ILogger Log);
