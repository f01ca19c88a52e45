namespace Movra.Game;

/// <summary>Whenever anybody dies, its bearer pays a "percent" of his health and gets effects for it.</summary>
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
