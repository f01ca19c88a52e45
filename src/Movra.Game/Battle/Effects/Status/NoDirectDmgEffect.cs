namespace Movra.Game;

/// <summary>Hits of a given amount, such as executions, do its bearer no harm.</summary>
public sealed class NoDirectDmgEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on) => Behavior.SetNoDirectDmg(on);
}
