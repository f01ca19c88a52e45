namespace Movra.Game;

/// <summary>
/// Applies effects to the affected unit when "dmg_miss" reports that it has evaded a hit. Nothing fires this event,
/// because hits never miss.
/// </summary>
public sealed class MissTriggerEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart() => Listen("dmg_miss", _ => AddEffectsTo(m_master));
}
