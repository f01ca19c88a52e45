namespace Movra.Game;

/// <summary>
/// Forbids the skills whose rows have one of the listed values in a column, and breaks the cast of one.
/// </summary>
public abstract class ForbiddingEffect(JsonTree prop, string column) : StatusEffect(prop)
{
    private readonly List<int> m_values = prop.GetIntList(column);

    protected abstract void Forbid(int value, bool on);

    protected override void OnStart()
    {
        if (m_master.Need<SkillBehaviorController>().currentState is XCastState cast
            && m_values.Contains(ConfigManager.GetConfig("skill", cast.skillID)?.GetInt(column) ?? 0))
        {
            Behavior.LeanBack();
            m_master.Need<SkillBehaviorController>().Alert();
        }
        base.OnStart();
    }

    protected sealed override void Switch(bool on)
    {
        foreach (var value in m_values)
            Forbid(value, on);
    }
}
