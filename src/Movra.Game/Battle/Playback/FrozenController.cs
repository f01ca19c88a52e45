/*
 * Pauses the animation at once and resumes it in the first logic frame after the end time.
 */
namespace Movra.Game;

/// <summary>Pauses a replayed unit's animation for a while.</summary>
public sealed class FrozenController : XBattleSmartBehaviour
{
    private float? m_endTime;

    public void Frozen(float duration)
    {
        Object.GetAnimationController().PauseCurrentAnimation();
        m_endTime = GetTime() + duration;
    }

    protected override void OnLogicFrameUpdate()
    {
        // Comparing with null gives false, so this also returns when nothing is frozen.
        if (!(GetTime() > m_endTime))
            return;
        m_endTime = null;
        Object.GetAnimationController().ResumeCurrentAnimation();
    }
}
