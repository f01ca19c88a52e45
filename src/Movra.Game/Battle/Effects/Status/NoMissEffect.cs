namespace Movra.Game;

/// <summary>Its bearer never misses.</summary>
public sealed class NoMissEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => Behavior.SetNoMiss(on);
}
