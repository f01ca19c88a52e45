namespace Movra.Game;

/// <summary>Lays effects on its bearer when he evades a hit.</summary>
public sealed class MissTriggerEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart() => Listen("dmg_miss", _ => AddEffectsTo(m_master));
}
