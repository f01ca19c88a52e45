namespace Movra.Game;

/// <summary>
/// Gives the next use of a skill more targets, depending on the affected unit's counter "houyi_nuhuo". That use resets
/// the counter.
/// </summary>
public sealed class HouYiExChangeNuHuo(JsonTree prop) : SkillKeyEffect(prop)
{
    private const string Counter = "houyi_nuhuo";

    private int totalNuhuo;

    protected override string Key => "target_count";

    protected override float GetNewValue(float old) =>
        old + Math.Min(m_prop.GetInt("exchange") is not 0 and var pointsPerTarget ? totalNuhuo / pointsPerTarget : 0,
            m_prop.GetInt("max_value"));

    protected override void OnStart()
    {
        totalNuhuo = Combat.skillTempProps.GetInt(Counter);
        base.OnStart();
        Listen("use_skill_end", CheckStop);
    }

    private void CheckStop(XEvent e)
    {
        if (e.ps.GetString("skill_id") != SkillID)
            return;
        Combat.skillTempProps.AddFloat(Counter, -totalNuhuo);
        Stop();
    }
}
