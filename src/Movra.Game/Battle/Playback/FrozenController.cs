namespace Movra.Game;

/// <summary>Pauses a replayed unit's animation for a while.</summary>
public sealed class FrozenController : XBattleSmartBehaviour
{
    private float? m_overTime;

    public void Frozen(float keepTime)
    {
        Object.GetAnimationController().PauseCurrentAnimation();
        m_overTime = GetTime() + keepTime;
    }

    protected override void OnLogicFrameUpdate()
    {
        if (!(GetTime() > m_overTime))
            return;
        m_overTime = null;
        Object.GetAnimationController().ResumeCurrentAnimation();
    }
}
