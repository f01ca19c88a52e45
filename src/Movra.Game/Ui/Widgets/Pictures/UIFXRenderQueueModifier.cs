namespace Movra.Game;

/// <summary>Keeps an effect just in front of a widget or just behind it, wherever that is drawn.</summary>
public sealed class UIFXRenderQueueModifier : Component
{
    private List<Renderer> m_renderers = [];
    private int m_lastQueue;

    public enum RenderType
    {
        FRONT = 0,
        BACK = 1,
    }

    /// <summary>Null for the first widgets of all.</summary>
    public Widget? m_target { get; set; }

    public RenderType m_type { get; set; }

    /// <summary>Draws the renderers in their order, one over the other.</summary>
    public bool renderQueueNeedIncreaseSelf { get; set; }

    /// <summary>Applies the queue again: the effect has got other materials.</summary>
    public void Reset() => m_lastQueue = 0;

    protected override void OnCreated() => m_renderers = Object.GetComponentsInChildren<Renderer>();

    protected override void OnEnabled() => SetQueue();

    protected override void OnFixedStep() => SetQueue();

    private void SetQueue()
    {
        var queue = m_target is { IsDestroyed: false } target
            ? UIMgr.FindMaxRenderQueue(target.Object)
            : Panel.FirstQueue;
        queue += m_type == RenderType.FRONT ? 1 : -1;
        if (queue == m_lastQueue)
            return;
        m_lastQueue = queue;
        for (var i = 0; i < m_renderers.Count; i++)
            if (!m_renderers[i].IsDestroyed)
                m_renderers[i].OwnMaterial.RenderQueue = renderQueueNeedIncreaseSelf ? queue + i : queue;
    }
}
