using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>One way in which a server can let its client down.</summary>
public abstract record Fault
{
    /// <summary>The connection stays open and silent.</summary>
    public sealed record NoAnswer : Fault;

    public sealed record SlowAnswer(TimeSpan Delay) : Fault;

    /// <summary>The answer ends in its middle.</summary>
    public sealed record CutAnswer : Fault;

    public sealed record Text(string Body) : Fault;

    public sealed record HttpStatus(int Code) : Fault;

    public sealed record ErrorCode(string Code, JsonObject? Info = null) : Fault;

    /// <summary>What was asked is done, but the answer never arrives.</summary>
    public sealed record LostAnswer : Fault;

    /// <summary>Announces 100 MB and sends a few bytes.</summary>
    public sealed record HugeAnswer : Fault;

    /// <summary>The connection ends.</summary>
    public sealed record Closed : Fault;

    /// <summary>A socket frame whose lengths are wrong.</summary>
    public sealed record WrongLength : Fault;

    /// <summary>A message with a number that nobody knows.</summary>
    public sealed record UnknownNumber : Fault;
}
