namespace Movra.Game;

/// <summary>
/// Draws an effect directly in front of or behind a widget, even when the widget's position in the drawing order
/// changes.
/// </summary>
public sealed class UIFXRenderQueueModifier : Component
{
    private List<Renderer> m_renderers = [];
    private int m_lastQueue;

    public enum RenderType
    {
        FRONT = 0,
        BACK = 1,
    }

    /// <summary>
    /// The widget directly in front of or behind which the effect is drawn. If null, the widgets that are drawn first
    /// take its place.
    /// </summary>
    public Widget? m_target { get; set; }

    public RenderType m_type { get; set; }

    /// <summary>
    /// Whether each renderer gets its own position in the drawing order, one after another. Otherwise all share one
    /// position.
    /// </summary>
    public bool renderQueueNeedIncreaseSelf { get; set; }

    /// <summary>
    /// Makes the next update set the render queue again. Call this after the effect's materials have changed.
    /// </summary>
    public void Reset() => m_lastQueue = 0;

    protected override void OnCreated() => m_renderers = Object.GetComponentsInChildren<Renderer>();

    protected override void OnEnabled() => SetQueue();

    protected override void OnFixedStep() => SetQueue();

    private void SetQueue()
    {
        var queue = m_target is { IsDestroyed: false } target
            ? UIMgr.FindMaxRenderQueue(target.Object)
            : Panel.LowestQueue;
        queue += m_type == RenderType.FRONT ? 1 : -1;
        if (queue == m_lastQueue)
            return;
        m_lastQueue = queue;
        for (var i = 0; i < m_renderers.Count; i++)
            if (!m_renderers[i].IsDestroyed)
                m_renderers[i].OwnMaterial.RenderQueue = renderQueueNeedIncreaseSelf ? queue + i : queue;
    }
}
