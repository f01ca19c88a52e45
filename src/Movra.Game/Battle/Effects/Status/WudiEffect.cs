namespace Movra.Game;

/// <summary>Makes the affected unit invincible: it takes no damage and refuses harmful effects.</summary>
public sealed class WudiEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => Behavior.SetWudi(on);
}
