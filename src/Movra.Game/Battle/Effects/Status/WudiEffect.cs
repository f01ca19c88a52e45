namespace Movra.Game;

/// <summary>Its bearer is invincible: neither hits nor harmful effects reach him.</summary>
public sealed class WudiEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => Behavior.SetWudi(on);
}
