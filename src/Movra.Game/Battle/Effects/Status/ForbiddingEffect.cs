namespace Movra.Game;

/// <summary>
/// Base of effects that forbid all skills with certain values in a column of the table "skill". Interrupts the skill
/// that the unit is using if it is one of them.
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

    protected sealed override void SetStatus(bool on)
    {
        foreach (var value in m_values)
            Forbid(value, on);
    }
}
