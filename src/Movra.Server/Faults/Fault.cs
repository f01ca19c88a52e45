using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>One way in which a server can let its client down.</summary>
public abstract record Fault
{
    /// <summary>The connection stays open and silent.</summary>
    public sealed record NoReply : Fault;

    public sealed record SlowReply(TimeSpan Delay) : Fault;

    /// <summary>The answer ends in its middle.</summary>
    public sealed record TruncatedReply : Fault;

    public sealed record Text(string Body) : Fault;

    public sealed record HttpStatus(int Code) : Fault;

    public sealed record ErrorCode(string Code, JsonObject? Info = null) : Fault;

    /// <summary>What was asked is done, but the answer never arrives.</summary>
    public sealed record LostReply : Fault;

    /// <summary>Announces 100 MB and sends a few bytes.</summary>
    public sealed record HugeReply : Fault;

    /// <summary>The connection ends.</summary>
    public sealed record Closed : Fault;

    /// <summary>A socket frame whose lengths are wrong.</summary>
    public sealed record WrongLength : Fault;

    /// <summary>A message with a number that nobody knows.</summary>
    public sealed record UnknownNumber : Fault;
}
