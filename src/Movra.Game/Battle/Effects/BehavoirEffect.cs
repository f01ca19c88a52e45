namespace Movra.Game;

/// <summary>
/// Puts the affected unit into the behaviour state that has the same name as the effect's type. The state receives the
/// effect's parameters.
/// </summary>
public sealed class BehavoirEffect(JsonTree prop) : XObjectEffect(prop)
{
    /// <summary>Does nothing, because the state itself shows the visual effect.</summary>
    public override void AddFx()
    {
    }

    public override void Stop()
    {
        if (state == STATE.STARTED)
            base.Stop();
    }

    protected override void OnStart()
    {
        if (Behavior.fsm.HaveState(effectType))
            Behavior.GotoState(effectType, m_prop);
        else
            Stop();
    }
}
