namespace Movra.Game;

/// <summary>
/// Hits or heals each unit that comes near the affected unit, but only once. Each hit creates a corpse. The effect
/// lasts until it is removed.
/// </summary>
public sealed class ColliderDamageEffect(JsonTree prop) : XObjectEffect(prop)
{
    private readonly float m_radius = prop.GetFloat("radius");
    private readonly HashSet<SceneObject> m_hitUnits = [];
    private Vector3 m_lastCheckPos;

    public override void SmartUpdate()
    {
        var pos = BonePosition();
        if (Vector3.DistanceSquared(m_lastCheckPos, pos) <= m_radius)
            return;
        m_lastCheckPos = pos;
        foreach (var unit in Battle.OverlapSphere(pos, m_radius))
            if (unit.IsAlive() && m_hitUnits.Add(unit) && HitOrHeal(unit) != null)
                Battle.CreateCorpse(pos);
    }
}
