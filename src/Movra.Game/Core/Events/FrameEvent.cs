namespace Movra.Game;

/// <summary>A callback that an animation triggers when it reaches a certain frame.</summary>
public sealed class FrameEvent : IResetable
{
    private int ntime;
    private CsCallbackFunc? handler;

    /// <summary>Whether the callback has been called. This is set by the code that plays the animation.</summary>
    public bool triggered { get; set; }

    public FrameEvent Init(int ntime, CsCallbackFunc handler)
    {
        this.ntime = ntime;
        this.handler = handler;
        triggered = false;
        return this;
    }

    public bool IsInRange(float now) => now >= ntime;

    public void OnCall(XEvent e) => handler?.Invoke(e);

    public void Reset()
    {
        ntime = 0;
        handler = null;
        triggered = false;
    }
}
