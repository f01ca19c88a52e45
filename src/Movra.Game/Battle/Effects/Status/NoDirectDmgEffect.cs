namespace Movra.Game;

/// <summary>Protects the affected unit from hits with a fixed amount of damage, such as instant kills.</summary>
public sealed class NoDirectDmgEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => Behavior.SetNoDirectDmg(on);
}
