namespace Movra.Game;

/// <summary>
/// A beam between two units. It ends when its time is over or one of the units dies, and then reports its target as
/// hit.
/// </summary>
public sealed class ChainFxEffect : FxEffect
{
    private SceneObject? m_source;
    private SceneObject? m_sourceBone;
    private SceneObject? m_target;
    private SceneObject? m_targetBone;
    private Beams m_beams;

    public override void Dispose()
    {
        m_beams.Clear();
        m_beams = default;
        m_source = null;
        m_sourceBone = null;
        m_target = null;
        m_targetBone = null;
        base.Dispose();
    }

    protected override void OnInit()
    {
        (m_source, m_target) = (m_prop.GetSceneObject("src_object"), m_prop.GetSceneObject("target_object"));
        if (IsGone(m_source) || IsGone(m_target))
        {
            OnPlayOver();
            return;
        }

        (m_sourceBone, m_targetBone) =
            (FindBone(m_source!, BoneName("src_bone")), FindBone(m_target!, BoneName("tgt_bone")));
        Object.SyncTransform(m_sourceBone);
        m_beams = new Beams(LoadVisual());
        if (m_prop.GetString("color1") is { Length: > 0 } start && m_prop.GetString("color2") is { Length: > 0 } end)
            m_beams.Tint(XColorTable.NameToColor(start), XColorTable.NameToColor(end));
        m_beams.Connect(m_sourceBone, m_targetBone);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (State != STATE.INITED)
            return;
        if (m_target.IsNullOrDead() || m_source.IsNullOrDead())
            Finish();
        else
            m_beams.Connect(m_sourceBone, m_targetBone);
    }

    protected override void OnLogicFrameUpdate()
    {
        if (State == STATE.INITED && IsTimeOver)
            Finish();
    }

    protected override void Finish()
    {
        var fxUid = uid;
        InvokeCallback(m_hit_call_back, "on_hit", "userdata", m_userdata, "target", m_target);
        if (IsAlive(fxUid))
            InvokeCallback(m_over_call_back, "on_over", "userdata", m_userdata);
        if (IsAlive(fxUid))
            OnPlayOver();
    }
}
