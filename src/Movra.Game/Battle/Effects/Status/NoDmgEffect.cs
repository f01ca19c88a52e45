namespace Movra.Game;

/// <summary>Hits do its bearer no harm; effects still take hold.</summary>
public sealed class NoDmgEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => Behavior.SetNoDamage(on);
}
