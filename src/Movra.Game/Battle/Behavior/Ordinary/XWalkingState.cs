namespace Movra.Game;

/// <summary>Base of states that last until the unit stops moving, and then call "cb".</summary>
public abstract class XWalkingState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private StdCallbackFunc? m_cb;
    private string? m_footstepSound;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_cb = cfg.GetObject("cb") as StdCallbackFunc;
    }

    /// <summary>Changes the destination without stopping the unit. The previous "cb" is never called.</summary>
    public override void Restart(JsonTree cfg) => Start(cfg);

    public override void OnSmartUpdate()
    {
        if (m_movCtrl.state is not (MoveController.STATE.SEARCHING_PATH or MoveController.STATE.MOVING))
            Finish();
    }

    public override void End()
    {
        base.End();
        m_movCtrl.StopMove();
        var cb = m_cb;
        m_cb = null;
        cb?.Invoke();
    }

    protected void PlayWithFootsteps(string clip) => Play(clip, m_footstepSound ??= GetSoundName("Run"));
}
