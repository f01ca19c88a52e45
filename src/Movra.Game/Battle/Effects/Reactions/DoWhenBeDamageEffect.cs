namespace Movra.Game;

/// <summary>Applies effects to the attacker when the affected unit is hit, at most once every "cd" seconds.</summary>
public sealed class DoWhenBeDamageEffect(JsonTree prop) : XObjectEffect(prop)
{
    private float m_nextTime;

    protected override void OnStart() => Listen("damage_modify", e =>
    {
        var enemy = e.ps.GetSceneObject("attacker");
        if (state != STATE.STARTED)
            return;
        if (!m_master.IsAlive() || !enemy.IsAlive())
        {
            Stop();
        }
        else if (GetTime() >= m_nextTime)
        {
            m_nextTime = GetTime() + m_prop.GetFloat("cd");
            AddEffectsTo(enemy);
        }
    });
}
