namespace Movra.Game;

/// <summary>Rests when the battle is over.</summary>
public sealed class XCombatOverState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Play("Idle");
        ClearEffects();
    }
}
