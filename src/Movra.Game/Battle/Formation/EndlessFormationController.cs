namespace Movra.Game;

/// <summary>
/// Lines up a team of any size. If several units share a cell, all but one of them move to the row behind. Only cells
/// in the last row keep several units.
/// </summary>
public sealed class EndlessFormationController : FormationController
{
    /// <param name="side">"left" turns the team to the battlefield's forward direction, any other value to the opposite
    /// direction.</param>
    public static void Lineup(SceneObject actor, int frontCellId, List<SceneObject?> units, string side)
    {
        var cells = new FormationPos[FORMATION_LENGTH, Columns];
        ResetCells(cells);
        SortHeros(units);
        foreach (var (i, unit) in units.Where(static unit => unit != null).Index())
            cells[Math.Clamp(unit!.GetPropController().GetInt("formation_row"), 1, FORMATION_LENGTH) - 1,
                i % Columns].AddObject(unit!);
        for (var row = 0; row < FORMATION_LENGTH - 1; row++)
            for (var column = 0; column < Columns; column++)
                for (var crowd = cells[row, column].gos; crowd.Count > 1; crowd.RemoveAt(0))
                    cells[row + 1, column].AddObject(crowd[0]);
        PlaceUnits(cells, frontCellId, GridManager.instance.GetForwardDirection() * (side == "left" ? 1 : -1));
    }
}
