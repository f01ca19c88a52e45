/*
 * Searches around the affected unit on each tick of CountedEffect, hits the units it finds and
 * gives them the effects in "cast_effect". The damage of all ticks is added up in m_totalDamage,
 * and OnStop turns a share of it into "heal_val".
 */
namespace Movra.Game;

/// <summary>Hits nearby units of the side that opposes the affected unit, "count" times.</summary>
public sealed class DamageGenerateEffect : CountedEffect
{
    private readonly int m_radius;
    private readonly Vector3? m_bonePos;
    private int m_totalDamage;

    public DamageGenerateEffect(JsonTree prop) : base(prop)
    {
        m_radius = prop.GetIntList("radius") is [var radius, ..]
            ? radius
            : throw new FormatException("\"radius\" needs a number");
        // Fixed at creation, so the visual effect doesn't follow the unit, while the search does.
        // Without rotation, an offset of (0, 0, 2) at scale 1.5 lies 3 units ahead on Z.
        if (prop.GetFloatList("bone_pos") is [var x, var y, var z])
            m_bonePos = m_master.GetPosition()
                + Vector3.Transform(new Vector3(x, y, z), m_master.GetOrientation()) * m_master.Transform.LocalScale.X;
    }

    protected override void Act()
    {
        var units = SearchManager.instance.FindTarget(new SearchManager.SearchContext
        {
            pos = m_master.GetPosition(),
            forward = Vector3.UnitZ,
            camp = Combat.camp == Battle.aPlayerCamp ? Battle.bPlayerCamp : Battle.aPlayerCamp,
            radius = m_radius,
            layerMask = SearchManager.instance.xobjectLayerMask,
        });
        if (units is null)
            return;
        ShowFxAt("hit_fx_id", m_bonePos ?? m_master.GetPosition(), m_attacker);
        foreach (var unit in units)
            m_totalDamage += HitOrHeal(unit, ExtraDamage) ?? 0;
        // Runs after all hits, so the new effects can't influence the damage of the same tick.
        foreach (var id in m_prop.GetStringList("cast_effect"))
            foreach (var unit in units)
                AddObjectEffectTo(unit, id);
    }

    protected override void OnStop()
    {
        // Rounds down: 0.5 of 251 damage gives 125. Set before base.OnStop, so the value is
        // already there when that runs.
        if (m_prop.GetFloat("percent") is > 0 and var percent)
            m_prop.SetFloat("heal_val", (int)(percent * m_totalDamage));
        base.OnStop();
    }
}
