namespace Movra.Game;

/// <summary>
/// An attack whose projectiles hit every unit of the target side in their path. It can also add effects to the units
/// around the point where the projectiles end.
/// </summary>
public sealed class FlyColliderAttackController() : AttackController("fly_collider")
{
    public override void StartAttack()
    {
        if (IsAttackerDead())
            return;
        base.StartAttack();
        PlayFx(on_fx_hit_target, AddEffectsAround);
    }

    private void on_fx_hit_target(XEvent e)
    {
        var target = e.ps.GetSceneObject("target");
        if (target == null)
            return;
        var excludingTargetCamp = target.GetCombatController().camp == m_attackCxt.camp
            ? TARGET_CAMP.ENEMY : TARGET_CAMP.MY_TREAM;
        if ((TARGET_CAMP)Skill.GetInt("target_camp") != excludingTargetCamp)
            DoExecute(target);
    }

    private void AddEffectsAround(XEvent e)
    {
        if (Skill.GetStringList("small_target_effect_ids") is not { Count: > 0 } effects
            || e.ps["pos"] is not Vector3 pos)
            return;
        foreach (var unit in FindUnitsAround(pos))
            foreach (var id in effects)
                AddEffect(unit, id);
    }
}
