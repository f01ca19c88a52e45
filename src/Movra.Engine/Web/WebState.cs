namespace Movra.Engine.Web;

public enum WebState
{
    /// <summary>Not sent yet.</summary>
    Initial,
    Queued,
    Processing,

    /// <summary>The server has answered, with whatever status.</summary>
    Finished,

    /// <summary>No whole answer came.</summary>
    Error,
    Aborted,
    ConnectionTimedOut,
    TimedOut,
}
