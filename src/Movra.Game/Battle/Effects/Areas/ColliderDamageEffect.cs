namespace Movra.Game;

/// <summary>
/// A sphere that moves with its bearer and touches everybody once. Each hit leaves a tombstone. Time doesn't end it.
/// </summary>
public sealed class ColliderDamageEffect(JsonTree prop) : XObjectEffect(prop)
{
    private readonly float m_radius = prop.GetFloat("radius");
    private readonly HashSet<SceneObject> m_memory = [];
    private Vector3 m_lastCheckPos;

    public override void SmartUpdate()
    {
        var pos = BonePosition();
        if (Vector3.DistanceSquared(m_lastCheckPos, pos) <= m_radius)
            return;
        m_lastCheckPos = pos;
        foreach (var unit in Battle.OverlapSphere(pos, m_radius))
            if (unit.IsAlive() && m_memory.Add(unit) && HitOrHeal(unit) != null)
                Battle.CreateCorpse(pos);
    }
}
