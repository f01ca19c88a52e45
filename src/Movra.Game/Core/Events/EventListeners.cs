namespace Movra.Game;

/// <summary>The listeners of one event name, in the order in which they were registered.</summary>
internal sealed class EventListeners(string name)
{
    private readonly List<XEventHandler> m_handlers = [];
    private int m_firing;

    public void Add(Component? owner, CsCallbackFunc f, bool once)
    {
        var isAnyGone = false;
        foreach (var handler in m_handlers)
        {
            if (handler.IsReplacedBy(owner, f))
                handler.FlagDestroy();
            isAnyGone |= handler.IsDestroy();
        }
        if (isAnyGone)
            DropDestroyed();
        m_handlers.Add(XEventHandler.AllocateHandler(owner, f, once));
    }

    /// <summary>
    /// Removes a listener, of which there is at most one. Searches from the end, because listeners that are removed are
    /// mostly new.
    /// </summary>
    public void Remove(Component? owner, CsCallbackFunc f)
    {
        for (var i = m_handlers.Count - 1; i >= 0; i--)
        {
            var handler = m_handlers[i];
            if (!handler.Matches(owner, f))
                continue;
            handler.FlagDestroy();
            if (m_firing > 0)
                return;
            m_handlers.RemoveAt(i);
            XEventHandler.FreeHandler(handler);
            return;
        }
    }

    public void Clear()
    {
        foreach (var handler in m_handlers)
            handler.FlagDestroy();
        DropDestroyed();
    }

    /// <summary>Calls the listeners, newest first. Those added during the call only receive later events.</summary>
    public void Fire(JsonTree ps)
    {
        if (m_handlers.Count == 0)
            return;
        var e = XEvent.AllocateEvent();
        e.eventName = name;
        e.ps = ps;
        var destroyed = false;
        m_firing++;
        for (var i = m_handlers.Count - 1; i >= 0; i--)
        {
            m_handlers[i].OnCall(e);
            destroyed |= m_handlers[i].IsDestroy();
        }
        m_firing--;
        if (destroyed)
            DropDestroyed();
        XEvent.FreeEvent(e);
    }

    /// <summary>
    /// Removes destroyed listeners, but not while the list is being iterated: a listener may fire the same event again.
    /// </summary>
    private void DropDestroyed()
    {
        if (m_firing == 0)
            m_handlers.RemoveAll(static handler =>
            {
                if (!handler.IsDestroy())
                    return false;
                XEventHandler.FreeHandler(handler);
                return true;
            });
    }
}
