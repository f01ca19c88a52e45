namespace Movra.Game;

/// <summary>
/// Base of states such as stuns and freezes, several of which can run at the same time inside an <see
/// cref="XCompositeState"/>.
/// </summary>
public abstract class XCompatibleState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private XCompositeState? m_parentState;

    public override CastPolicy CastingPolicy => CastPolicy.Interrupted;

    public override bool IsCanUseActivateSkill() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_parentState = cfg.GetObject("parent_state") as XCompositeState;
    }

    /// <summary>
    /// Ends only this state. <see cref="XBehaviorState.Finish"/> also ends the states that run beside it.
    /// </summary>
    protected void FinishOnlyThis() => m_parentState?.RemoveCompatibleState(name);
}
