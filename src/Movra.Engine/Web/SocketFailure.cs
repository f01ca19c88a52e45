namespace Movra.Engine.Web;

/// <summary>
/// Describes why a web socket failed. The status comes from the server's reply to the upgrade request. Without a reply,
/// it is 0.
/// </summary>
public sealed record SocketFailure(string Message, int StatusCode, string StatusMessage, WebRequestState RequestState);
