namespace Movra.Game;

/// <summary>
/// A named state of an <see cref="FSM{T}"/>. It has its own clock, and can be started and ended repeatedly.
/// </summary>
public abstract class IState(string name) : XPauseable
{
    public string name { get; } = name;

    /// <summary>The arguments passed to the last <see cref="Start"/>.</summary>
    public JsonTree? state_ps { get; protected set; }

    public STATE state { get; protected set; }

    public virtual string desc => name;

    public override void Pause()
    {
        if (IsPause())
            return;
        base.Pause();
        state = STATE.PAUSE;
    }

    public override void Resume()
    {
        if (!IsPause())
            return;
        base.Resume();
        state = STATE.START;
    }

    public override bool IsPause() => state == STATE.PAUSE;

    public virtual void Start(JsonTree cfg)
    {
        Init();
        state = STATE.START;
        state_ps = cfg;
    }

    public virtual void Restart(JsonTree cfg)
    {
        End();
        Start(cfg);
    }

    public virtual void End()
    {
        state = STATE.STOP;
        if (state_ps is not { } ps || !ps.GetBool("auto_free"))
            return;
        state_ps = null;
        JsonTree.FreeJsonTree(ps);
    }

    public virtual void OnLogicFrameUpdate()
    {
    }

    public virtual void OnRenderFrameUpdate()
    {
    }

    public virtual void OnLateLogicFrameUpdate()
    {
    }

    public virtual void OnLateRenderFrameUpdate()
    {
    }

    public virtual void OnSmartUpdate()
    {
    }

    public virtual void OnSmartUpdateIngorePause()
    {
    }

    public virtual void OnEvent(XEvent e)
    {
    }

    /// <summary>Returns whether this state can be left for the given one.</summary>
    public virtual bool CanTransferTo(string new_state, JsonTree ps) => true;

    /// <summary>
    /// Returns whether the new state is added to this one by <see cref="AddCompatibleState"/> instead of replacing it.
    /// </summary>
    public virtual bool CanComposite(string new_state, JsonTree ps) => false;

    public virtual void AddCompatibleState(JsonTree cfg)
    {
    }

    public virtual void RemoveCompatibleState(string name)
    {
    }

    public virtual void OnDrawDebug()
    {
    }

    public enum STATE
    {
        STOP = 0,
        START = 1,
        PAUSE = 2,
    }
}
