namespace Movra.Game;

/// <summary>Lets the unit rest after the battle.</summary>
public sealed class XCombatOverState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Play("Idle");
        ClearEffects();
    }
}
