using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A fault that tests make the server simulate.</summary>
public abstract record Fault
{
    /// <summary>The server never replies, but keeps the connection open.</summary>
    public sealed record NoReply : Fault;

    public sealed record SlowReply(TimeSpan Delay) : Fault;

    /// <summary>The reply breaks off in the middle.</summary>
    public sealed record TruncatedReply : Fault;

    public sealed record Text(string Body) : Fault;

    public sealed record HttpStatus(int Code) : Fault;

    public sealed record ErrorCode(string Code, JsonObject? Info = null) : Fault;

    /// <summary>The server carries out the request, but its reply never arrives.</summary>
    public sealed record LostReply : Fault;

    /// <summary>The reply announces 100 MB, but has only a few bytes.</summary>
    public sealed record HugeReply : Fault;

    /// <summary>The server closes the connection.</summary>
    public sealed record Closed : Fault;

    /// <summary>A socket frame states a wrong length.</summary>
    public sealed record WrongLength : Fault;

    /// <summary>A socket message has an unknown number.</summary>
    public sealed record UnknownNumber : Fault;
}
