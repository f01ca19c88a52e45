namespace Movra.Server;

/// <summary>An entry in a ranking.</summary>
/// <param name="Rank">The position in the ranking, beginning with 1.</param>
/// <param name="ParticipantId">The id of a lord, an alliance or a kingdom.</param>
internal sealed record Standing(int Rank, long ParticipantId, long Value);
