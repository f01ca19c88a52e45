namespace Movra.Game;

/// <summary>Gives the affected unit super armour, which lasts until all effects of this type have ended.</summary>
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
