namespace Movra.Game;

/// <summary>Protects the affected unit from damage, but not from other effects.</summary>
public sealed class NoDmgEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => Behavior.SetNoDamage(on);
}
