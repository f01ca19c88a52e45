namespace Movra.Game;

/// <summary>Gives the affected unit super armour until the last such effect ends.</summary>
public sealed class BatiEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void SetStatus(bool on)
    {
        if (on)
            Behavior.AddBati();
        else
            Behavior.ReduceBati();
    }
}
