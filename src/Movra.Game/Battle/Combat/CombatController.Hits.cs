/*
 * Checks that the target is alive, shows the hit's effects and then lets a damage or heal object
 * change the target. Both paths share ShowHit, which takes the keys of the effects from the
 * caller.
 */
namespace Movra.Game;

// Deals all damage and healing in battles.
public sealed partial class CombatController
{
    /// <param name="depth">Isn't used.</param>
    public static DamageCalResult DoDamage(SceneObject? target, in DamageContext context, float depth)
    {
        if (!target.IsAlive())
            return DamageCalResult.EMPTY;
        var hit = DamageObject.AllocateDamage(target, context);
        ShowHit(target, hit.source, hit.skillProp, "damage_fx_id", "damage_shake_fx_id");
        var result = hit.DoDamage(depth);
        // Damage objects are reused, so the hit must not be touched after this; the result is
        // taken beforehand. Heal objects are created anew, because callers receive them.
        DamageObject.FreeDamage(hit);
        return result;
    }

    /// <returns>Null for a target that is dead or gone.</returns>
    public static HealObject? DoHeal(SceneObject? target, in HealContext context, float depth) =>
        target.IsAlive() ? DoHeal(new HealObject(target, context), depth) : null;

    /// <returns>Null for a target that is dead or gone.</returns>
    public static HealObject? DoHeal(HealObject heal, float depth)
    {
        // Needed here too, since callers can pass their own heal object without the other
        // overload's check.
        if (!heal.target.IsAlive())
            return null;
        ShowHit(heal.target, heal.source, heal.skillProp, "heal_fx_id", "heal_shake_fx_id");
        heal.DoHeal(depth);
        return heal;
    }

    private static void ShowHit(SceneObject target, SceneObject? sender, JsonTree skill, string fxKey, string shakeKey)
    {
        var avatar = target.GetAvatarController();
        if (skill.GetString(fxKey) is { Length: > 0 } fx)
            avatar.AddFX(sender, fx);
        // The flash depends only on the freeze state, so heals show it as well.
        if (CombatFreezeManager.instance.IsCombatFreezeState())
            avatar.ShowBeHitFlash();
        if (skill.GetString(shakeKey) is { Length: > 0 } shake)
            ObjectBuilder.CreateFxEffect(JsonTree.Create("fx_id", shake));
    }
}
