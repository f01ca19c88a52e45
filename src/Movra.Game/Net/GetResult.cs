namespace Movra.Game;

/// <summary>How a GET ended: <see cref="error"/> is "ok" or says why it failed.</summary>
public sealed record GetResult(string error, string text);
