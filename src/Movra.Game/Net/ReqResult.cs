namespace Movra.Game;

/// <summary>How an awaited request ended.</summary>
/// <param name="error">"ok", the server's error code, or the reason why no reply came.</param>
/// <param name="res">The "info" of a successful reply, the whole reply if it has an error code, or an empty tree if no
/// reply came.</param>
public sealed record ReqResult(string error, JsonTree res);
