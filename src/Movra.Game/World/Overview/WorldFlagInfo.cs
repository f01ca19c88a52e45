namespace Movra.Game;

/// <summary>Land claimed by a wonder or an alliance's building, or a single cell on the border of such land.</summary>
/// <param name="size">The radius of the claimed land, in cells.</param>
/// <param name="setT">The time of the claim.</param>
/// <param name="isActivity">Whether the claim is active.</param>
public sealed record WorldFlagInfo(int x, int y, Color color, int size, int setT, bool isActivity, int gid,
    bool isWonder)
{
    private const int OffsetGid = 100000;

    /// <summary>Identifies the territory. Neighbouring claims with the same value are outlined as one.</summary>
    public int TerritoryId => isActivity ? gid + OffsetGid : gid;
}
