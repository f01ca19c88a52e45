namespace Movra.Game;

/// <summary>
/// Sends its bearer into the behaviour state that its type names. The state reads the row, and ends by its own rules.
/// </summary>
public sealed class BehavoirEffect(JsonTree prop) : XObjectEffect(prop)
{
    /// <summary>The state shows it.</summary>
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
