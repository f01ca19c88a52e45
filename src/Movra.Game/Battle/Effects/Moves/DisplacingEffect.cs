namespace Movra.Game;

/// <summary>
/// Base of effects that move the affected unit. Shows "fx_id" at the unit's new position when the effect ends.
/// </summary>
public abstract class DisplacingEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected static GridManager Grid => GridManager.instance;

    protected MoveController Mover => m_master.GetMoveController();

    protected override void OnStop()
    {
        base.OnStop();
        if (m_master.IsAlive())
            ShowAt("fx_id", m_master.GetPosition(), m_master);
    }
}
