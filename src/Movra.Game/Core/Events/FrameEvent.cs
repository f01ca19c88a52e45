namespace Movra.Game;

/// <summary>A callback that an animation triggers when it reaches a certain frame.</summary>
public sealed class FrameEvent : IResetable
{
    private int frame;
    private CsCallbackFunc? handler;

    /// <summary>Whether the callback has been called. This is set by the code that plays the animation.</summary>
    public bool triggered { get; set; }

    public FrameEvent Init(int frame, CsCallbackFunc handler)
    {
        this.frame = frame;
        this.handler = handler;
        triggered = false;
        return this;
    }

    /// <summary>Returns whether the animation has reached the frame that triggers the callback.</summary>
    public bool IsInRange(float currentFrame) => currentFrame >= frame;

    public void OnCall(XEvent e) => handler?.Invoke(e);

    public void Reset()
    {
        frame = 0;
        handler = null;
        triggered = false;
    }
}
