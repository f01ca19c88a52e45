/*
 * Schedules each "execute_fx" entry of the skill through PlayFx, which picks the place by target
 * type and delays the launch. CreateFx then launches a falling effect as a projectile, whose
 * landing runs on_fx_hit_target and hits the units around that point. Other effect types are only
 * shown and cause no hit.
 */
namespace Movra.Game;

/// <summary>An attack with objects that fall from the sky and hit the targets around their landing point.</summary>
public sealed class FallAttackController() : AttackController("fall")
{
    /// <summary>
    /// Counts landings over all entries, so that only the first one calls CreateLandMine.
    /// StartAttack resets it because the object is pooled.
    /// </summary>
    private int m_idx;

    public override void StartAttack()
    {
        base.StartAttack();
        m_idx = 0;
        foreach (var entry in Skill.GetSubJsonTreeList("execute_fx"))
            PlayFx(
                entry.GetString("id"), (FX_TARGET_TYPE)entry.GetInt("target_type"),
                entry.GetFloat("begin_time"), entry.GetFloat("interval"));
    }

    private void PlayFx(string id, FX_TARGET_TYPE targetType, float delay, float interval)
    {
        switch (targetType)
        {
            case FX_TARGET_TYPE.SELF:
                DelayCall(delay, _ =>
                {
                    if (Attacker.IsAlive() && FxHelper.IsFallFx(FxHelper.TypeOf(id)))
                        CreateFx(id, Attacker.GetPosition());
                    else
                        AttachFx(Attacker, id);
                });
                break;
            case FX_TARGET_TYPE.TARGET:
                ForEachTarget(0, Targets.Count, delay, interval, (target, _) => AttachFx(target, id));
                break;
            case FX_TARGET_TYPE.TARGET_POINT:
                ForEachTarget(0, Targets.Count, delay, interval, (target, _) =>
                {
                    // Reads the position when the callback runs, so the effect aims at where the
                    // target is then. A corpse is passed along so that the landing can destroy it.
                    if (!target.IsNullOrNotActivate())
                        CreateFx(id, target.GetPosition(), target.IsCorpse() ? target : null);
                });
                break;
            default:
                ForEachPoint(targetType, delay, interval, point => CreateFx(id, point));
                break;
        }
    }

    private void CreateFx(string id, Vector3 pos, SceneObject? corpse = null)
    {
        if (GetFxRow(id) is not { } row)
            return;
        var parameters = JsonTree.Create("fx_id", id, "sender", Attacker, "src_pos", pos);
        if (FxHelper.IsFallFx(row.GetString("type")))
            LaunchProjectile(parameters, _ => on_fx_hit_target(pos, corpse), null, endsWithHit: true);
        else
            ObjectBuilder.CreateFxEffect(parameters);
    }

    private void on_fx_hit_target(Vector3 pos, SceneObject? corpse)
    {
        // A corpse skill needs its corpse to be still active on landing. Otherwise it returns
        // before hitting anyone and before counting, so a later landing can still be the first.
        if ((TARGET_CAMP)Skill.GetInt("camp") == TARGET_CAMP.CORPSE)
        {
            if (corpse.IsNullOrNotActivate())
                return;
            GlobalManager.instance.currentBattleState!.DestroyCorpse(corpse!);
        }
        HitAll(FindUnitsAround(pos));
        if (m_idx++ == 0)
            CreateLandMine();
    }
}
