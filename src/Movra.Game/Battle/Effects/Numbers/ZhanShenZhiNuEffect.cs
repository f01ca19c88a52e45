namespace Movra.Game;

/// <summary>
/// Increases one of the affected unit's counters at intervals. The counter keeps its value when the effect ends.
/// </summary>
public sealed class ZhanShenZhiNuEffect(JsonTree prop) : TickingEffect(prop)
{
    public override void SmartUpdate()
    {
        base.SmartUpdate();
        CheckExpiry();
    }

    protected override void Tick()
    {
        var key = m_prop.GetString("numeric_type");
        Combat.skillTempProps.AddFloat(key, Value);
        Avatar.FlowBuffText(key, true, "", Value);
    }
}
