namespace Movra.Server;

/// <summary>A place in a ranking.</summary>
/// <param name="Rank">1 for the first.</param>
/// <param name="ParticipantId">A player or an alliance.</param>
internal sealed record Standing(int Rank, long ParticipantId, long Value);
