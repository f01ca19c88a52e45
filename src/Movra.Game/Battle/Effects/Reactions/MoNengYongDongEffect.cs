namespace Movra.Game;

/// <summary>Like <see cref="ReflectAttack"/>, but hits the attacker with a projectile.</summary>
public sealed class MoNengYongDongEffect(JsonTree prop) : ReflectAttack(prop)
{
    protected override void DoDamage(SceneObject enemy) => Shoot("hit_fx_id", m_master, null, enemy, _ =>
    {
        if (enemy.IsAlive())
            base.DoDamage(enemy);
    });
}
