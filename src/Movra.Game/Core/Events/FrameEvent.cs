namespace Movra.Game;

/// <summary>A callback for a certain frame of an animation.</summary>
public sealed class FrameEvent : IResetable
{
    private int ntime;
    private CsCallbackFunc? handler;

    /// <summary>Whether the event has been called. The code that plays the animation sets this.</summary>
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
