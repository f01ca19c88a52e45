namespace Movra.Game;

/// <summary>Stands until it is told otherwise.</summary>
public class XIdleState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Play("Idle");
    }
}
