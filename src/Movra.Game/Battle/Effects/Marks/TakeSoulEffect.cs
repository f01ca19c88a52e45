namespace Movra.Game;

/// <summary>
/// Replaces nearby corpses with souls that fly to the caster. Each soul that arrives gives the affected unit an effect.
/// Souls still in the air disappear when the attack with the skill "skill_id" ends.
/// </summary>
public sealed class TakeSoulEffect(JsonTree prop) : XObjectEffect(prop)
{
    private const int MaxSouls = 100;

    private readonly (int Width, int Length) m_range = GetExtent(prop);
    private readonly List<string> m_soulUids = [];

    protected override void OnStart()
    {
        if (m_prop.GetStringList("attach_effect_id") is [var effectPerSoul, ..])
            foreach (var corpse in FindInRect(TARGET_CAMP.CORPSE, m_master.GetPosition(), m_range, MaxSouls))
                DrawSoul(corpse, effectPerSoul);
        Listen("attack_end", e =>
        {
            if (e.ps.GetString("skill_id") == m_prop.GetString("skill_id"))
                Stop();
        });
    }

    protected override void OnStop()
    {
        base.OnStop();
        foreach (var uid in m_soulUids)
            ObjectBuilder.DestroyFxEffect(uid);
    }

    private void DrawSoul(SceneObject corpse, string effectPerSoul)
    {
        ShowFxAt("start_fx_id", corpse.GetPosition(), m_attacker);
        m_soulUids.Add(Shoot("complete_fx_id", m_attacker, corpse.GetPosition(), m_attacker, _ =>
        {
            if (m_master.IsAlive() && AddObjectEffectTo(m_master, effectPerSoul) == "")
                GlobalManager.LogError($"fail to add effect {effectPerSoul}");
        }));
        Battle.DestroyCorpse(corpse);
    }
}
