namespace Movra.Server;

/// <summary>Services that a transaction can use besides the database.</summary>
internal sealed record ActionServices(
    GameTables Tables, SteadyClock Clock, Accounts Accounts, ServerAddress Address, StartupFiles Files,
    SocketHub Sockets,
    LoopbackOptions Options, ILogger Log);
