namespace Movra.Game;

/// <summary>
/// Applies effects to the affected unit when it evades a hit, which the event "dmg_miss" reports. Nothing fires this
/// event, because hits never miss.
/// </summary>
public sealed class MissTriggerEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart() => Listen("dmg_miss", _ => AddEffectsTo(m_master));
}
