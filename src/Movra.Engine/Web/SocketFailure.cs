namespace Movra.Engine.Web;

/// <summary>
/// Why a web socket failed. The status is that of the server's reply to the upgrade request, if there was one.
/// </summary>
public sealed record SocketFailure(string Message, int StatusCode, string StatusMessage, WebState RequestState);
