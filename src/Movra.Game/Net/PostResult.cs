namespace Movra.Game;

/// <summary>How a POST ended: <see cref="error"/> is "ok" or says why it failed.</summary>
/// <param name="Headers">The response headers; null if no reply came.</param>
public sealed record PostResult(IReadOnlyDictionary<string, List<string>>? Headers, string error, string text);
