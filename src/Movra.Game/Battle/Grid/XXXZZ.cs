namespace Movra.Game;

/// <summary>
/// A rectangle of cells with inclusive bounds. <paramref name="dir_z"/> is 1 if the attacker advances towards higher
/// rows, -1 if towards lower ones.
/// </summary>
public record struct XXXZZ(int min_x, int min_z, int max_x, int max_z, int dir_z = 0)
{
    /// <summary>A rectangle that contains no cells.</summary>
    public static readonly XXXZZ Empty = new(int.MaxValue, int.MaxValue, int.MinValue, int.MinValue);

    public readonly XGridPos center => new((min_x + max_x) / 2, (min_z + max_z) / 2);

    /// <summary>The middle of the edge that faces the attacker.</summary>
    public readonly XGridPos front => center with { z = dir_z < 1 ? max_z : min_z };

    public readonly XGridPos rear => center with { z = dir_z < 1 ? min_z : max_z };

    /// <summary>Whether the rectangle contains a cell.</summary>
    public readonly bool IsIn(int x, int z) => x >= min_x && x <= max_x && z >= min_z && z <= max_z;

    public readonly bool IsValid() => min_x != int.MaxValue;

    public readonly XXXZZ Including(XGridPos cell) =>
        new(Math.Min(min_x, cell.x), Math.Min(min_z, cell.z), Math.Max(max_x, cell.x), Math.Max(max_z, cell.z), dir_z);

    /// <summary>
    /// Returns the part that lies within other bounds, or the whole rectangle if those bounds are empty.
    /// </summary>
    public readonly XXXZZ Intersect(XXXZZ bounds) => !bounds.IsValid() ? this : new(
        Math.Max(min_x, bounds.min_x), Math.Max(min_z, bounds.min_z), Math.Min(max_x, bounds.max_x),
        Math.Min(max_z, bounds.max_z), dir_z);
}
