namespace Movra.Server;

/// <summary>A member's rank in his alliance. Clients know the numbers as "status".</summary>
internal enum AllianceRank
{
    None = 0,
    R1 = 1,
    R2 = 6,
    R3 = 7,
    R4 = 8,
    Leader = 9,
}
