/*
 * Starts a random walk and leaves its end to XWalkingState, which finishes once the movement
 * stops.
 */
namespace Movra.Game;

/// <summary>Walks to a random position.</summary>
public sealed class XRandomMoveState(string name, BehaviorController ctrl) : XWalkingState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_movCtrl.RandomMove(1000, 2);
        PlayWithFootsteps("Walk");
    }
}
