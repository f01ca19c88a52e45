namespace Movra.Engine.Web;

/// <summary>Why a web socket failed, with the server's answer to the upgrade request when there was one.</summary>
public sealed record SocketFailure(string Message, int StatusCode, string StatusMessage, WebState RequestState);
