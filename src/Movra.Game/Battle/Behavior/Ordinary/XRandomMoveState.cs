namespace Movra.Game;

/// <summary>Strolls somewhere.</summary>
public sealed class XRandomMoveState(string name, BehaviorController ctrl) : XWalkingState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_movCtrl.RandomMove(1000, 2);
        PlayWithSteps("Walk");
    }
}
