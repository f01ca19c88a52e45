namespace Movra.Game;

/// <summary>Thorns: a step after a hit of one of the "thorn_damage_type", they hit its attacker.</summary>
public class ReflectAttack(JsonTree prop) : XObjectEffect(prop)
{
    private readonly List<int> m_answered = prop.GetIntList("thorn_damage_type");

    protected override void OnStart() => Listen("damage_modify", CheckDoDamange);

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

    private void CheckDoDamange(XEvent e)
    {
        var enemy = e.ps.GetSceneObject("attacker");
        if (m_answered.Contains((int)DamageCalContext.Of(e).damageType) && enemy.IsAlive())
            DoDamage(enemy);
    }
}
