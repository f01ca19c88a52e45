namespace Movra.Game;

/// <summary>Hears how a request ended.</summary>
/// <param name="error">"ok", or the server's error code.</param>
/// <param name="info">The result; empty when there is none.</param>
public delegate void RequestCallback(string method, JsonTree req, string error, JsonTree info);
