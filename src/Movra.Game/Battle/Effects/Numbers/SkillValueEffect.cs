namespace Movra.Game;

/// <summary>
/// Base of effects that change a number in one of the affected unit's skills. The old number is restored when the
/// effect ends.
/// </summary>
public abstract class SkillValueEffect(JsonTree prop) : XObjectEffect(prop)
{
    private JsonTree? m_skillValues;
    private float m_oldValue;

    protected string SkillID => m_prop.GetString("skill_id");

    protected virtual string ValueName => m_prop.GetString("numeric_type");

    protected abstract float GetNewValue(float old);

    protected override void OnStart()
    {
        if ((m_skillValues = Combat.m_skills[SkillID] as JsonTree) is null)
        {
            GlobalManager.LogError($"fail to find skill {SkillID} effect id:{effectID}");
            return;
        }
        m_oldValue = m_skillValues.GetFloat(ValueName);
        m_skillValues.SetFloat(ValueName, GetNewValue(m_oldValue));
    }

    protected override void OnStop()
    {
        m_skillValues?.SetFloat(ValueName, m_oldValue);
        base.OnStop();
    }
}
