namespace Movra.Game;

/// <summary>Like <see cref="ReflectAttack"/>, but a projectile delivers the damage to the attacker.</summary>
public sealed class MoNengYongDongEffect(JsonTree prop) : ReflectAttack(prop)
{
    protected override void DoDamage(SceneObject enemy) => Shoot("hit_fx_id", m_master, null, enemy, _ =>
    {
        if (enemy.IsAlive())
            base.DoDamage(enemy);
    });
}
