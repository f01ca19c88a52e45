namespace Movra.Game;

/// <summary>
/// Changes a number in the entry of one of its bearer's skills. At its end it writes back what it found there.
/// </summary>
public abstract class SkillKeyEffect(JsonTree prop) : XObjectEffect(prop)
{
    private JsonTree? m_entry;
    private float oldValue;

    protected string SkillID => m_prop.GetString("skill_id");

    protected virtual string Key => m_prop.GetString("numeric_type");

    protected abstract float Changed(float old);

    protected override void OnStart()
    {
        if ((m_entry = Combat.m_skills[SkillID] as JsonTree) is null)
        {
            GlobalManager.LogError($"fail to find skill {SkillID} effect id:{effectID}");
            return;
        }
        oldValue = m_entry.GetFloat(Key);
        m_entry.SetFloat(Key, Changed(oldValue));
    }

    protected override void OnStop()
    {
        m_entry?.SetFloat(Key, oldValue);
        base.OnStop();
    }
}
