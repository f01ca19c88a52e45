namespace Movra.Game;

/// <summary>Super armour. It lasts until the last of its kind ends.</summary>
public sealed class BatiEffect(JsonTree prop) : StatusEffect(prop)
{
    protected override void Switch(bool on)
    {
        if (on)
            Behavior.AddBati();
        else
            Behavior.ReduceBati();
    }
}
