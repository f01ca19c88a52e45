namespace Movra.Game;

/// <summary>How a request ended: <see cref="error_"/> is "ok" or says why it failed.</summary>
public sealed record PostResult(string error_, string text);
