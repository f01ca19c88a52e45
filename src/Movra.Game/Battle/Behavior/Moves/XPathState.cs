namespace Movra.Game;

/// <summary>Base of moves along a fixed path. The movement pauses and resumes with the state.</summary>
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
