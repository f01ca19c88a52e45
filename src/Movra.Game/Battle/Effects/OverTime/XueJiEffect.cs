namespace Movra.Game;

/// <summary>
/// Whenever any unit dies, takes "percent" of the affected unit's current health and applies effects to the affected
/// unit.
/// </summary>
public sealed class XueJiEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart() => Listen(GlobalManager.instance.battleEventService, "die", _ =>
    {
        if (!m_master.IsAlive())
            return;
        DoDirectDamage(m_master, (m_prop.GetFloat("percent") * Combat.GetHP()).Rounded(), GetDamageType());
        AddEffectsTo(m_master);
    });
}
