namespace Movra.Game;

/// <summary>The result of a search for a cell to which a unit can advance.</summary>
public readonly record struct FindGridResult(FIND_GRID_RESULT result, int grid_id)
{
    public static readonly FindGridResult EMPTY = new(FIND_GRID_RESULT.NO_SPACE, -1);
}
