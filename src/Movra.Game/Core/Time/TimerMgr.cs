namespace Movra.Game;

/// <summary>
/// Named timers in server time that call back once. A timer is dropped if its owner has been destroyed, disabled or
/// hidden. Changes take effect at the next check, so callbacks can safely set and remove timers.
/// </summary>
public sealed class TimerMgr : XSmartBehaviour
{
    private readonly Dictionary<string, Timer> m_timerDic = [];

    // The timers changed since the last check, by name. An empty entry removes a timer.
    private readonly Dictionary<string, Timer> m_add_timerDic = [];
    private readonly List<string> m_to_remove = [];

    public static TimerMgr instance { get; private set; } = null!;

    /// <summary>Starts a timer that ends after the given number of seconds.</summary>
    /// <returns>The end time in server seconds, or 0 if the timer wasn't set.</returns>
    public int SetDelayTimer(Component? owner, string name, int second, StdCallbackFunc? cb)
    {
        var end = TimeMgr.instance.GetTimeStamp() + second;
        return SetEndTimeTimer(owner, name, end, cb) ? end : 0;
    }

    /// <summary>
    /// Starts a timer that ends at a server time. Returns false if this time has passed, or if the name, the callback
    /// or an active owner is missing. In these cases, an existing timer with the same name is cancelled.
    /// </summary>
    public bool SetEndTimeTimer(Component? owner, string name, int endTime, StdCallbackFunc? cb)
    {
        var timer = new Timer(name, endTime, owner, cb);
        if (string.IsNullOrEmpty(name) || !timer.IsActive || TimeMgr.instance.GetTimeStamp() >= endTime)
        {
            RemoveTimer(name);
            return false;
        }
        m_add_timerDic[name] = timer;
        return true;
    }

    public void RemoveTimer(string name)
    {
        if (!string.IsNullOrEmpty(name))
            m_add_timerDic[name] = default;
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStart()
    {
        m_waitInterval = 0.5f;
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        foreach (var (name, timer) in m_add_timerDic)
            m_timerDic[name] = timer;
        m_add_timerDic.Clear();
        if (m_timerDic.Count == 0)
            return;
        var now = TimeMgr.instance.GetTimeStamp();
        foreach (var (name, timer) in m_timerDic)
        {
            if (timer.IsActive && now < timer.EndTime)
                continue;
            m_to_remove.Add(name);
            if (timer.IsActive)
                InvokeCallback(timer);
        }
        foreach (var name in m_to_remove)
            m_timerDic.Remove(name);
        m_to_remove.Clear();
    }

    private static void InvokeCallback(in Timer timer)
    {
        try
        {
            ZubBridge.WithBackgroundRequests(timer.Callback!.Invoke);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, JsonTree.Create("TimerName", timer.Name));
        }
    }

    private readonly record struct Timer(string Name, int EndTime, Component? Owner, StdCallbackFunc? Callback)
    {
        public bool IsActive => Callback != null && Owner != null && Owner.IsRunning;
    }
}
