namespace Movra.Server;

/// <summary>Services that a transaction can use besides the database.</summary>
internal sealed record TransactionServices(
    GameTables Tables, MonotonicClock Clock, Accounts Accounts, ServerAddress Address, StartupFiles Files,
    SocketHub Sockets,
    LoopbackOptions Options, ILogger Log);
