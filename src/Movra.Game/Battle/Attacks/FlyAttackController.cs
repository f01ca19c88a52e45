/*
 * Launches the effects through PlayFx and lets on_fx_hit_target choose who is hit: the units
 * around the point for a spot skill, the reported target if it is alive, or else the attack's
 * whole target list.
 */
namespace Movra.Game;

/// <summary>An attack that hits when its projectiles arrive.</summary>
public sealed class FlyAttackController() : AttackController("fly")
{
    private int m_idx;

    public override void StartAttack()
    {
        if (IsAttackerDead())
        {
            // Returns the object to the pool at once, since nothing was scheduled.
            AttackEnd();
            return;
        }
        base.StartAttack();
        m_idx = 0;
        PlayFx(on_fx_hit_target, null);
    }

    private void on_fx_hit_target(XEvent e)
    {
        var target = e.ps.GetSceneObject("target");
        if (XSkillExecuteState.IsSkillFindSpot(Skill))
            HitAll(e.ps["pos"] is Vector3 pos ? FindUnitsAround(pos) : []);
        else if (target.IsAlive())
            DoExecute(target);
        else
            HitAll(Targets);
        if (m_idx++ == 0)
            CreateLandMine();
    }
}
