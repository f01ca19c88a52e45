namespace Movra.Game;

/// <summary>A callback registered for an event, and the component that owns it.</summary>
public sealed class XEventHandler : IResetable
{
    private static readonly SimplePool<XEventHandler> s_eventPool = new();

    private CsCallbackFunc? m_csfunc;
    private Component? m_behavior;
    private bool m_use_behavior;
    private bool m_once;
    private bool m_freeed;

    public XEventHandler()
    {
    }

    /// <summary>Creates a handler without an owner, to be called directly.</summary>
    public XEventHandler(CsCallbackFunc callback) => m_csfunc = callback;

    public static XEventHandler AllocateHandler(Component? owner, CsCallbackFunc callback, bool once)
    {
        var handler = s_eventPool.Allocate();
        handler.Init(owner, callback, once);
        return handler;
    }

    /// <summary>Returns a handler to the pool. Does nothing if the handler is already there.</summary>
    public static void FreeHandler(XEventHandler handler)
    {
        if (handler.m_freeed)
            return;
        handler.m_freeed = true;
        s_eventPool.Free(handler);
    }

    /// <summary>Returns whether the callback was removed or its owner destroyed.</summary>
    public bool IsDestroy() => m_csfunc is null || (m_use_behavior && m_behavior == null);

    /// <summary>Returns whether the owner is disabled or hidden.</summary>
    public bool IsDisenable() => m_use_behavior && !m_behavior!.IsRunning;

    public void FlagDestroy() => m_csfunc = null;

    /// <summary>
    /// Runs the callback unless it was removed or its owner is disabled or hidden. Returns whether the callback was
    /// run. Exceptions are logged, not passed on.
    /// </summary>
    public bool OnCall(XEvent e)
    {
        if (m_csfunc is not { } call || IsDisenable())
            return false;
        try
        {
            call(e);
            if (m_once)
                m_csfunc = null;
        }
        catch (Exception ex)
        {
            GlobalManager.LogException(ex);
        }
        return true;
    }

    public void Reset()
    {
        m_csfunc = null;
        m_behavior = null;
        m_use_behavior = false;
        m_once = false;
    }

    /// <summary>Returns whether this listener has to be removed when the given listener is registered.</summary>
    internal bool IsReplacedBy(Component? owner, CsCallbackFunc callback) =>
        (!m_use_behavior || m_behavior == owner) && callback.Equals(m_csfunc);

    internal bool Matches(Component? owner, CsCallbackFunc callback) =>
        m_behavior == owner && callback.Equals(m_csfunc);

    private void Init(Component? owner, CsCallbackFunc callback, bool once)
    {
        m_csfunc = callback;
        m_behavior = owner;
        m_use_behavior = owner != null;
        m_once = once;
        m_freeed = false;
    }
}
