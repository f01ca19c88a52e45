namespace Movra.Game;

/// <summary>Stops the affected unit from regaining health over time.</summary>
public sealed class NoAutoRestoreHpEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => Behavior.SetNoAutoRestoreHp(on);
}
