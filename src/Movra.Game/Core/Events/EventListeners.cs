namespace Movra.Game;

/// <summary>The listeners of one event name, in the order in which they were registered.</summary>
internal sealed class EventListeners(string name)
{
    private readonly List<XEventHandler> m_handlers = [];
    private int m_activeFireCount;

    public void Add(Component? owner, CsCallbackFunc callback, bool once)
    {
        var isAnyDestroyed = false;
        foreach (var handler in m_handlers)
        {
            if (handler.IsReplacedBy(owner, callback))
                handler.FlagDestroy();
            isAnyDestroyed |= handler.IsDestroy();
        }
        if (isAnyDestroyed)
            RemoveDestroyed();
        m_handlers.Add(XEventHandler.AllocateHandler(owner, callback, once));
    }

    /// <summary>
    /// Removes a listener. Searches from the end, because most removed listeners were added recently.
    /// </summary>
    public void Remove(Component? owner, CsCallbackFunc callback)
    {
        for (var i = m_handlers.Count - 1; i >= 0; i--)
        {
            var handler = m_handlers[i];
            if (!handler.Matches(owner, callback))
                continue;
            handler.FlagDestroy();
            if (m_activeFireCount > 0)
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
        RemoveDestroyed();
    }

    /// <summary>
    /// Calls the listeners, newest first. Listeners that are added meanwhile only receive later events.
    /// </summary>
    public void Fire(JsonTree arguments)
    {
        if (m_handlers.Count == 0)
            return;
        var e = XEvent.AllocateEvent();
        e.eventName = name;
        e.ps = arguments;
        var destroyed = false;
        m_activeFireCount++;
        for (var i = m_handlers.Count - 1; i >= 0; i--)
        {
            m_handlers[i].OnCall(e);
            destroyed |= m_handlers[i].IsDestroy();
        }
        m_activeFireCount--;
        if (destroyed)
            RemoveDestroyed();
        XEvent.FreeEvent(e);
    }

    /// <summary>
    /// Removes destroyed listeners, unless a call of <see cref="Fire"/> is still iterating over the list.
    /// </summary>
    private void RemoveDestroyed()
    {
        if (m_activeFireCount == 0)
            m_handlers.RemoveAll(static handler =>
            {
                if (!handler.IsDestroy())
                    return false;
                XEventHandler.FreeHandler(handler);
                return true;
            });
    }
}
