namespace Movra.Game;

public delegate void DynamicTimeSequenceCallBack(object? userdata);

/// <summary>Runs callbacks at moments of game time. More can be added at any time.</summary>
public sealed class DynamicTimeSequence : Component
{
    private readonly List<TimeMark> m_sequence = [];

    /// <summary>The callbacks that wait.</summary>
    public int count => m_sequence.Count;

    /// <summary>A waiting callback in the order of adding, or null.</summary>
    public TimeMark? this[int index] => index >= 0 && index < m_sequence.Count ? m_sequence[index] : null;

    public void AddTimedAction(double time, object? userdata, DynamicTimeSequenceCallBack? cb) =>
        m_sequence.Add(new TimeMark(time, userdata, cb));

    public void Clear() => m_sequence.Clear();

    protected override void OnDisabled() => Clear();

    /// <summary>Those that are due in the same frame run newest first.</summary>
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
