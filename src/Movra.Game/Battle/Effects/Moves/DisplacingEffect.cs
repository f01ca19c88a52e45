namespace Movra.Game;

/// <summary>Brings its bearer to another place. At its end its "fx_id" is shown once more where he stands.</summary>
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
