namespace Movra.Game;

/// <summary>
/// Controls changes of a unit's size. Only the newest change is active. When it is done, the previous one continues.
/// </summary>
public sealed class ModifierController : XBattleSmartBehaviour
{
    private readonly List<XModifierScale> m_modList = [];

    public XModifierScale? current => m_modList.Count > 0 ? m_modList[^1] : null;

    /// <returns>The uid of the change: the given one, or otherwise a new one.</returns>
    public string AddScaleModifier(float value, float speed, string? uid = null)
    {
        current?.ScheduleToIdle();
        m_modList.Add(new XModifierScale(this, value, speed, uid));
        return current!.uid;
    }

    public void CancelScaleModifier(string uid) => m_modList.RemoveAll(modifier => modifier.uid == uid);

    protected override void OnRenderFrameUpdate()
    {
        if (current?.state == XModifier.STATE.DONE)
        {
            m_modList.RemoveAt(m_modList.Count - 1);
            current?.ScheduleToWork();
        }

        if (current?.state == XModifier.STATE.WORKING)
            current.Update();
    }
}
