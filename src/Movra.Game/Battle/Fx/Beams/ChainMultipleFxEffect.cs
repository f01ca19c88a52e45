namespace Movra.Game;

/// <summary>
/// A beam that jumps from target to target every "interval" seconds. For each jump, it creates the visual effect whose
/// id is in "unit_fx_id".
/// </summary>
public sealed class ChainMultipleFxEffect : FxEffect
{
    private IReadOnlyList<SceneObject?> m_targets = [];
    private int m_targetIndex;
    private SceneObject? m_target;

    public override void Dispose()
    {
        (m_targets, m_target) = ([], null);
        base.Dispose();
    }

    protected override void OnInit()
    {
        m_targets = m_prop.GetObject("targets") as IReadOnlyList<SceneObject?> ?? [];
        m_targetIndex = -1;
        JumpToNextTarget();
    }

    protected override void OnLogicFrameUpdate()
    {
        if (State == STATE.INITED && GetTime() > m_endTime)
            JumpToNextTarget();
    }

    protected override void Finish()
    {
        var fxUid = uid;
        var pos = (IsGone(m_target) ? Object : m_target!).GetPosition();
        InvokeCallback(m_over_call_back, "on_over", "userdata", m_userdata, "target", m_target, "pos", pos);
        if (IsAlive(fxUid))
            OnPlayOver();
    }

    private void JumpToNextTarget()
    {
        var from = ++m_targetIndex == 0 ? m_prop.GetSceneObject("src_object") : m_target;
        if (m_targetIndex >= m_targets.Count || (m_target = m_targets[m_targetIndex]).IsNullOrDead()
            || from.IsNullOrDead())
        {
            Finish();
            return;
        }

        m_endTime = GetTime() + m_prop.GetFloat("interval", 1);
        var beamParameters = JsonTree.Create(
            "fx_id", m_prop.GetString("unit_fx_id"), "sender", m_sender, "src_object", from, "target_object", m_target,
            "type", "chain", "on_hit", m_hit_call_back, "userdata", m_userdata,
            "belong_skill_id", m_prop.GetString("belong_skill_id"));
        if (m_targetIndex == 0 && m_prop.GetString("src_bone") is { Length: > 0 } bone)
            beamParameters.SetString("src_bone", bone);
        ObjectBuilder.CreateFxEffect(beamParameters);
    }
}
