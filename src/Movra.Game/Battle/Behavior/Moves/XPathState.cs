namespace Movra.Game;

/// <summary>A move along a fixed way, which stands still whenever the state does.</summary>
public abstract class XPathState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    protected float m_overTime;

    public override bool IsCanUseActivateSkill() => false;

    public override void Pause()
    {
        base.Pause();
        Tween.PauseAll(unitObject);
    }

    public override void Resume()
    {
        base.Resume();
        Tween.PauseAll(unitObject, false);
    }

    public override void End()
    {
        Tween.PauseAll(unitObject, false);
        base.End();
    }
}
