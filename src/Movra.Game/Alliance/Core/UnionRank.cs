namespace Movra.Game;

/// <summary>The ranks of alliance members, as stored in the field "status".</summary>
public static class UnionRank
{
    public const int None = 0, R1 = 1, R2 = 6, R3 = 7, R4 = 8, Leader = 9;
}
