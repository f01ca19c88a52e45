namespace Movra.Game;

public delegate void DynamicTimeSequenceCallBack(object? userdata);

/// <summary>Runs callbacks at given points in game time. Callbacks can be added at any time.</summary>
public sealed class DynamicTimeSequence : Component
{
    private readonly List<TimeMark> m_sequence = [];

    /// <summary>The number of pending callbacks.</summary>
    public int count => m_sequence.Count;

    /// <summary>Returns a pending callback by its index in the order of adding, or null.</summary>
    public TimeMark? this[int index] => index >= 0 && index < m_sequence.Count ? m_sequence[index] : null;

    public void AddTimedAction(double time, object? userdata, DynamicTimeSequenceCallBack? cb) =>
        m_sequence.Add(new TimeMark(time, userdata, cb));

    public void Clear() => m_sequence.Clear();

    protected override void OnDisabled() => Clear();

    /// <summary>Runs the callbacks that are due, newest first.</summary>
    protected override void OnFrame()
    {
        for (var i = m_sequence.Count - 1; i >= 0; i--)
        {
            // A callback may have cleared the list.
            if (i >= m_sequence.Count || Time.Now <= m_sequence[i].time)
                continue;
            var mark = m_sequence[i];
            m_sequence.RemoveAt(i);
            mark.cb?.Invoke(mark.userdata);
        }
    }

    public sealed record TimeMark(double time, object? userdata, DynamicTimeSequenceCallBack? cb);
}
