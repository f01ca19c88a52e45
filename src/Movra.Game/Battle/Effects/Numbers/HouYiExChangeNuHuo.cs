namespace Movra.Game;

/// <summary>
/// Spends all of the affected unit's "houyi_nuhuo" points to give the next use of a skill more targets.
/// </summary>
public sealed class HouYiExChangeNuHuo(JsonTree prop) : SkillValueEffect(prop)
{
    private const string PointsKey = "houyi_nuhuo";

    private int m_points;

    protected override string ValueName => "target_count";

    protected override float GetNewValue(float old) =>
        old + Math.Min(m_prop.GetInt("exchange") is not 0 and var pointsPerTarget ? m_points / pointsPerTarget : 0,
            m_prop.GetInt("max_value"));

    protected override void OnStart()
    {
        m_points = Combat.skillTempProps.GetInt(PointsKey);
        base.OnStart();
        Listen("use_skill_end", OnSkillEnd);
    }

    private void OnSkillEnd(XEvent e)
    {
        if (e.ps.GetString("skill_id") != SkillID)
            return;
        Combat.skillTempProps.AddFloat(PointsKey, -m_points);
        Stop();
    }
}
