namespace Movra.Game;

/// <summary>One wave of monsters.</summary>
/// <param name="dist">The number of rows between the grid's reference row and the front of the wave.</param>
/// <param name="monster_factor">Multiplies the values that the monsters gain by growth.</param>
public sealed record WaveConfig(int dist, List<ID_Count> hero_ids, JsonTree? monster_factor)
{
    // The id of the cell at the front of the wave. Calculated on each call, because waves are read before the grid is
    // bound to their scene.
    public int head_grid =>
        GridManagerBase.ComposeGridID(GridManager.instance.GetRefPosGX(), GridManager.instance.GetRefPosGZ() + dist);
}
