namespace Movra.Game;

/// <summary>Stands still until another state is requested.</summary>
public class XIdleState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Play("Idle");
    }
}
