namespace Movra.Game;

/// <summary>
/// Base of effects that move the affected unit. Shows the visual effect "fx_id" at the unit's new position in the end.
/// </summary>
public abstract class DisplacingEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected static GridManager Grid => GridManager.instance;

    protected MoveController Mover => m_master.GetMoveController();

    protected override void OnStop()
    {
        base.OnStop();
        if (m_master.IsAlive())
            ShowFxAt("fx_id", m_master.GetPosition(), m_master);
    }
}
