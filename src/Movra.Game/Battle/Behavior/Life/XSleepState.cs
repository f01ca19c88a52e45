namespace Movra.Game;

/// <summary>
/// Disables all components of the unit, except those for drawing and collisions, until an enemy comes near.
/// </summary>
public sealed class XSleepState(string name, BehaviorController ctrl) : XOutOfCombatState(name, ctrl)
{
    public override bool CanTransferTo(string new_state, JsonTree ps) =>
        new_state is "Alert" or "Happy" or "CombatOver";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        ObjectBuilder.CreateSleepAlerter(unitObject);
        SetComponentsEnabled(false);
    }

    public override void End()
    {
        base.End();
        SetComponentsEnabled(true);
    }

    private void SetComponentsEnabled(bool on)
    {
        foreach (var component in unitObject.Components)
            if (component is not (Renderer or Collider))
                component.Enabled = on;
    }
}
