namespace Movra.Game;

/// <summary>How an awaited request ended.</summary>
/// <param name="error">"ok", the server's error code, or the reason why no reply came.</param>
/// <param name="res">The reply's "info"; after an error code the whole reply; empty if no reply came.</param>
public sealed record ReqResult(string error, JsonTree res);
