namespace Movra.Game;

/// <summary>How an awaited request ended.</summary>
/// <param name="error">"ok", the server's error code, or why no answer came.</param>
/// <param name="res">The reply's "info", or the whole reply after an error code; else empty.</param>
public sealed record ReqResult(string error, JsonTree res);
