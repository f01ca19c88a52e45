/*
 * Looks up the unit's formation cell once, when the effect starts, and moves the unit to the
 * centre of that cell.
 */
namespace Movra.Game;

/// <summary>Teleports the affected unit to its position in the formation.</summary>
public sealed class TeleportBackEffect(JsonTree prop) : DisplacingEffect(prop)
{
    protected override void OnStart()
    {
        ShowFxAt("start_fx_id", m_master.GetPosition(), m_master);
        var cell = Team.FindPositionInFormation(m_master);
        // Without a formation cell there is no destination, so the effect ends.
        if (cell == -1)
        {
            Stop();
            return;
        }
        var pos = Grid.GetGridCenter(cell);
        Mover.Teleport(pos, pos + GlobalManager.GetCampAttackDirection(m_master));
    }
}
