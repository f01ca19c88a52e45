namespace Movra.Game;

/// <summary>Called when a request has ended.</summary>
/// <param name="req">The form as it was sent.</param>
/// <param name="error">"ok", the server's error code, or the reason why no reply came.</param>
/// <param name="info">The "info" of a successful reply, the whole reply if it has an error code, or an empty tree if no
/// reply came.</param>
public delegate void RequestCallback(string method, JsonTree req, string error, JsonTree info);
