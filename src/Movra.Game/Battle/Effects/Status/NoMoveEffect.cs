namespace Movra.Game;

/// <summary>Prevents the affected unit from moving.</summary>
public sealed class NoMoveEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on) => Behavior.SetNoMove(on);
}
