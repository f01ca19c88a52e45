namespace Movra.Game;

/// <summary>One wave of monsters.</summary>
/// <param name="dist">Rows from the grid's reference row to the wave's head.</param>
/// <param name="monster_factor">Multiplies what its monsters gain by growth.</param>
public sealed record WaveConfig(int dist, List<ID_Count> hero_ids, JsonTree? monster_factor)
{
    // Not kept: waves are read before the grid is bound to their scene.
    public int head_grid =>
        GridManagerBase.ComposeGridID(GridManager.instance.GetRefPosGX(), GridManager.instance.GetRefPosGZ() + dist);
}
