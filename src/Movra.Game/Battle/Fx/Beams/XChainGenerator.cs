namespace Movra.Game;

/// <summary>Fills the way from a target to its object with links.</summary>
public sealed class XChainGenerator : Component
{
    private readonly List<SceneObject> m_links = [];

    /// <summary>From one link to the next.</summary>
    public float offset { get; set; } = 0.075f;

    /// <summary>Used in turn.</summary>
    public Template?[] linkTemplates { get; set; } = [];

    public SceneObject? m_target { get; set; }

    /// <summary>The head piece, which is turned along the chain.</summary>
    public SceneObject? m_maotou { get; set; }

    public IReadOnlyList<SceneObject> chains => m_links;

    protected override void OnFrame()
    {
        if (m_target == null || offset <= 0 || linkTemplates.Length == 0 || Array.IndexOf(linkTemplates, null) >= 0)
            return;
        m_links.RemoveAll(static link => link == null);
        var from = m_target.GetPosition();
        var way = Object.GetPosition() - m_target.GetPosition();
        var count = (int)MathF.Ceiling(way.Length() / offset);
        for (; m_links.Count > count; m_links.RemoveAt(m_links.Count - 1))
            Destroy(m_links[^1]);
        while (m_links.Count < count)
        {
            var link = linkTemplates[m_links.Count % linkTemplates.Length]!.Instantiate(Object);
            link.Name = $"Chain ({m_links.Count})";
            m_links.Add(link);
        }

        if (count == 0)
            return;
        way = Vector3.Normalize(way);
        if (m_maotou != null)
            m_maotou.SetForward(way);
        for (var i = 0; i < count; i++)
        {
            m_links[i].SetPosition(from + way * (i * offset));
            m_links[i].SetForward(way);
        }
    }
}
