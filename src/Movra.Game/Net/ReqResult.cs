namespace Movra.Game;

/// <summary>How an awaited request ended.</summary>
/// <param name="error">"ok", the server's error code, or why no answer came.</param>
/// <param name="res">The result, or the whole reply to an error; empty when none came.</param>
public sealed record ReqResult(string error, JsonTree res);
