namespace Movra.Game;

/// <summary>Prevents the affected unit's hits from missing.</summary>
public sealed class NoMissEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => Behavior.SetNoMiss(on);
}
