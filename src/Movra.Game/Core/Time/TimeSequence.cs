namespace Movra.Game;

/// <param name="index">The callback's position in the sequence, which is sorted by delay.</param>
public delegate void TimeSequenceCallBack(object? userdata, int index);

/// <summary>Runs callbacks at fixed delays after <see cref="Begin"/>, in game time.</summary>
public sealed class TimeSequence : Component
{
    private readonly List<TimeMark> m_sequence = [];
    private double m_startTime;
    private double m_pauseTime;
    private STATE m_state;

    public void AddDelayedAction(float delay, object? userdata, TimeSequenceCallBack? cb) =>
        m_sequence.Add(new TimeMark(delay, userdata, cb));

    public void Begin()
    {
        m_state = STATE.RUN;
        m_startTime = Time.Now;
        var sorted = m_sequence.OrderBy(static mark => mark.delay).ToList();
        m_sequence.Clear();
        m_sequence.AddRange(sorted);
    }

    public void Pause()
    {
        if (m_state != STATE.RUN)
            return;
        m_pauseTime = Time.Now;
        m_state = STATE.PAUSE;
    }

    public void Resume()
    {
        if (m_state != STATE.PAUSE)
            return;
        m_state = STATE.RUN;
        m_startTime += Time.Now - m_pauseTime;
    }

    public void Clear()
    {
        m_sequence.Clear();
        m_state = STATE.IDLE;
    }

    protected override void OnDisabled() => Clear();

    protected override void OnFrame()
    {
        if (m_state != STATE.RUN)
            return;
        var fired = false;
        // Iterates by index, because a callback may add other callbacks or clear the list.
        for (var i = 0; i < m_sequence.Count; i++)
        {
            var mark = m_sequence[i];
            if (mark.triggered)
                continue;
            if (Time.Now <= m_startTime + mark.delay)
                return;
            mark.triggered = true;
            fired = true;
            mark.cb?.Invoke(mark.userdata, i);
        }
        if (!fired && m_state == STATE.RUN)
            m_state = STATE.OVER;
    }

    private enum STATE
    {
        IDLE = 0,
        RUN = 1,
        PAUSE = 2,
        OVER = 3,
    }

    private sealed class TimeMark(float delay, object? userdata, TimeSequenceCallBack? cb)
    {
        public readonly float delay = delay;
        public readonly object? userdata = userdata;
        public readonly TimeSequenceCallBack? cb = cb;
        public bool triggered;
    }
}
