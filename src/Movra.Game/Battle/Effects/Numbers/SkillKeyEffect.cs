namespace Movra.Game;

/// <summary>
/// Base of effects that change a number in one of the affected unit's skills. The old number is restored when the
/// effect ends.
/// </summary>
public abstract class SkillKeyEffect(JsonTree prop) : XObjectEffect(prop)
{
    private JsonTree? m_entry;
    private float oldValue;

    protected string SkillID => m_prop.GetString("skill_id");

    protected virtual string Key => m_prop.GetString("numeric_type");

    protected abstract float GetNewValue(float old);

    protected override void OnStart()
    {
        if ((m_entry = Combat.m_skills[SkillID] as JsonTree) is null)
        {
            GlobalManager.LogError($"fail to find skill {SkillID} effect id:{effectID}");
            return;
        }
        oldValue = m_entry.GetFloat(Key);
        m_entry.SetFloat(Key, GetNewValue(oldValue));
    }

    protected override void OnStop()
    {
        m_entry?.SetFloat(Key, oldValue);
        base.OnStop();
    }
}
