namespace Movra.Game;

/// <summary>Called when a request has ended.</summary>
/// <param name="req">The form as it was sent.</param>
/// <param name="error">"ok", the server's error code, or why no answer came.</param>
/// <param name="info">The reply's "info", or the whole reply after an error code; else empty.</param>
public delegate void RequestCallback(string method, JsonTree req, string error, JsonTree info);
