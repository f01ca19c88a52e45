namespace Movra.Game;

/// <summary>
/// When the affected unit dies, shoots projectiles that apply effects to nearby units of the same side.
/// </summary>
public sealed class CurseSpreadEffect(JsonTree prop) : XObjectEffect(prop)
{
    private readonly (int, int) m_range = GetExtent(prop);

    protected override void OnStart() => Listen("die", _ =>
    {
        var pos = m_master.GetPosition();
        foreach (var unit in FindInRect(TARGET_CAMP.MY_TREAM, pos, m_range, m_prop.GetInt("num")))
            foreach (var id in m_prop.GetStringList("attach_effect_id"))
                Shoot("start_fx_id", m_attacker, pos, unit, _ => AddObjectEffectTo(unit, id));
        Stop();
    });
}
