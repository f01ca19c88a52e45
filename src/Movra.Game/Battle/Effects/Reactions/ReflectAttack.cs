namespace Movra.Game;

/// <summary>
/// When the affected unit is hit, damages the attacker in the next logic step. Only reacts to the damage types in
/// "thorn_damage_type".
/// </summary>
public class ReflectAttack(JsonTree prop) : XObjectEffect(prop)
{
    private readonly List<int> m_reflectedTypes = prop.GetIntList("thorn_damage_type");

    protected override void OnStart() => Listen("damage_modify", OnHit);

    protected virtual void DoDamage(SceneObject enemy)
    {
        if (enemy.FindEffectController() is not { } effects)
        {
            GlobalManager.LogError("reflectattack enemy is null:" + enemy.Name);
            return;
        }
        effects.NextFrame(_ =>
        {
            if (!enemy.IsAlive())
                return;
            DoEffectDamage(enemy, m_prop.GetFloat("depth"), GetDamageType());
            if (m_master != null)
                m_master.FlowText("flow_reflect_dmg");
        });
    }

    private void OnHit(XEvent e)
    {
        var enemy = e.ps.GetSceneObject("attacker");
        if (m_reflectedTypes.Contains((int)DamageCalContext.FromEvent(e).damageType) && enemy.IsAlive())
            DoDamage(enemy);
    }
}
