namespace Movra.Engine.Web;

public enum WebRequestState
{
    /// <summary>Not sent yet.</summary>
    Initial,
    Queued,
    Processing,

    /// <summary>The server has replied, with any status.</summary>
    Finished,

    /// <summary>No complete reply has arrived.</summary>
    Error,
    Aborted,
    ConnectionTimedOut,
    TimedOut,
}
