namespace Movra.Game;

/// <summary>
/// Runs several steps of an animation on its object, one after another. <see cref="UITweenMonitor"/> describes the
/// steps. At the end the steps are removed, but the finish callbacks stay.
/// </summary>
public sealed class UITweenSequence : Component
{
    private readonly List<JsonTree?> m_tweeners = [];
    private readonly UITweenMonitor m_currentTweenMonitor = new();
    private int m_current;

    public List<Action> onFinished { get; } = [];

    public void AddTweener(JsonTree? step) => m_tweeners.Add(step);

    /// <summary>Replaces all finish callbacks with the given one.</summary>
    public void SetOnFinished(Action cb)
    {
        onFinished.Clear();
        onFinished.Add(cb);
    }

    public void Begin()
    {
        Enabled = true;
        m_current = 0;
        if (m_tweeners.Count > 0 && m_tweeners[0] is { } step)
            BeginTween(step);
    }

    public void BeginTween(JsonTree step) => m_currentTweenMonitor.Start(Object, step, OnTweenFinished);

    /// <summary>Stops the animation where it is, and removes all steps.</summary>
    public void Clear()
    {
        m_currentTweenMonitor.Clear();
        m_tweeners.Clear();
        m_current = 0;
    }

    protected override void OnDisabled() => Clear();

    protected override void OnDestroyed() => Clear();

    private void OnTweenFinished()
    {
        m_current++;
        if (m_current < m_tweeners.Count)
        {
            if (m_tweeners[m_current] is { } step)
                BeginTween(step);
            return;
        }
        var callbacks = onFinished.ToArray();
        Clear();
        Enabled = false;
        foreach (var cb in callbacks)
            cb();
    }
}
