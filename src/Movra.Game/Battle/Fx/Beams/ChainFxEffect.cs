namespace Movra.Game;

/// <summary>
/// A beam between two units. When its time is over or one of the units dies, it reports its target as hit and ends.
/// </summary>
public sealed class ChainFxEffect : FxEffect
{
    private SceneObject? m_srcTarget;
    private SceneObject? m_srcTargetBone;
    private SceneObject? m_target;
    private SceneObject? m_lockedTargetBone;
    private Beams m_lineRenders;

    public override void Dispose()
    {
        m_lineRenders.Clear();
        m_lineRenders = default;
        m_srcTarget = null;
        m_srcTargetBone = null;
        m_target = null;
        m_lockedTargetBone = null;
        base.Dispose();
    }

    protected override void OnInit()
    {
        (m_srcTarget, m_target) = (m_prop.GetSceneObject("src_object"), m_prop.GetSceneObject("target_object"));
        if (IsGone(m_srcTarget) || IsGone(m_target))
        {
            OnPlayOver();
            return;
        }

        (m_srcTargetBone, m_lockedTargetBone) =
            (FindBone(m_srcTarget!, BoneName("src_bone")), FindBone(m_target!, BoneName("tgt_bone")));
        Object.SyncTransform(m_srcTargetBone);
        m_lineRenders = new Beams(LoadVisual());
        if (m_prop.GetString("color1") is { Length: > 0 } start && m_prop.GetString("color2") is { Length: > 0 } end)
            m_lineRenders.Tint(XColorTable.NameToColor(start), XColorTable.NameToColor(end));
        m_lineRenders.Connect(m_srcTargetBone, m_lockedTargetBone);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (State != STATE.INITED)
            return;
        if (m_target.IsNullOrDead() || m_srcTarget.IsNullOrDead())
            Finish();
        else
            m_lineRenders.Connect(m_srcTargetBone, m_lockedTargetBone);
    }

    protected override void OnLogicFrameUpdate()
    {
        if (State == STATE.INITED && IsTimeOver)
            Finish();
    }

    protected override void Finish()
    {
        var beam = uid;
        InvokeCallback(m_hit_call_back, "on_hit", "userdata", m_userdata, "target", m_target);
        if (IsAlive(beam))
            InvokeCallback(m_over_call_back, "on_over", "userdata", m_userdata);
        if (IsAlive(beam))
            OnPlayOver();
    }
}
