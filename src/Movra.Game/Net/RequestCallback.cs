namespace Movra.Game;

/// <summary>Hears how a request ended.</summary>
/// <param name="req">The form as it was sent.</param>
/// <param name="error">"ok", the server's error code, or why no answer came.</param>
/// <param name="info">The result, or the whole reply to an error; empty when there is none.</param>
public delegate void RequestCallback(string method, JsonTree req, string error, JsonTree info);
