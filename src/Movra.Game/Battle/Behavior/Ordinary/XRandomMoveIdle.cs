/*
 * Draws a new rest time on each start and switches to "RandomMove" once it has passed.
 */
namespace Movra.Game;

/// <summary>Rests between two random walks.</summary>
public sealed class XRandomMoveIdle(string name, BehaviorController ctrl) : XIdleState(name, ctrl)
{
    private float m_timeOver;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        // A random value of 0.5 gives a rest of 2 seconds.
        m_timeOver = GetTime() + 1 + 2 * GlobalManager.combatRandom.value;
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_timeOver)
            m_behaviorCtrl.GotoState("RandomMove", true, false, null);
    }
}
