namespace Movra.Game;

/// <summary>Called when a request has ended.</summary>
/// <param name="req">The form as it was sent.</param>
/// <param name="error">"ok", the server's error code, or the reason why no reply came.</param>
/// <param name="info">The reply's "info"; after an error code the whole reply; empty if no reply came.</param>
public delegate void RequestCallback(string method, JsonTree req, string error, JsonTree info);
