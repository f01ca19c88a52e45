namespace Movra.Game;

/// <summary>Its bearer's health doesn't come back by itself.</summary>
public sealed class NoAutoRestoreHpEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => Behavior.SetNoAutoRestoreHp(on);
}
