namespace Movra.Game;

/// <summary>Reduces the damage of each hit on the affected unit by a percentage.</summary>
public class DamagePercentDecreaseEffect(JsonTree prop) : HitModifierEffect(prop, "decrease_damage")
{
    protected override bool AffectsAllHits(string type) => type is "decrease_damage" or "all_decrease_damage";

    protected override void Modify(DamageCalContext hit)
    {
        var absorbed = Math.Min(hit.value, Value * hit.value);
        hit.value = (int)(hit.value - absorbed);
        ShowAbsorbed(absorbed);
    }
}
