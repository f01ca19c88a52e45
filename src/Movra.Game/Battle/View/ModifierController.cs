namespace Movra.Game;

/// <summary>A unit's changes of scale. The newest one works; when it is done, the one before goes on.</summary>
public sealed class ModifierController : XBattleSmartBehaviour
{
    private readonly List<XModifierScale> m_modList = [];

    public XModifierScale? current => m_modList.Count > 0 ? m_modList[^1] : null;

    /// <returns>Its uid: a new one unless one is given.</returns>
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
