namespace Movra.Game;

/// <summary>Roots its bearer.</summary>
public sealed class NoMoveEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => Behavior.SetNoMove(on);
}
