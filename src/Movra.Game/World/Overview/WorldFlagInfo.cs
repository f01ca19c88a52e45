namespace Movra.Game;

/// <summary>The claim of a wonder or an alliance's building, or a cell on its border.</summary>
/// <param name="size">How many tiles it reaches.</param>
/// <param name="setT">When it was made.</param>
public sealed record WorldFlagInfo(int x, int y, Color color, int size, int setT, bool isActivity, int gid,
    bool isWonder)
{
    private const int OffsetGid = 100000;

    /// <summary>Claims of one side make one territory.</summary>
    public int Side => isActivity ? gid + OffsetGid : gid;
}
