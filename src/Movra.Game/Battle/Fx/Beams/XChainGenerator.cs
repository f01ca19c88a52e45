namespace Movra.Game;

/// <summary>Draws a chain of links from a target to the component's own object.</summary>
public sealed class XChainGenerator : Component
{
    private readonly List<SceneObject> m_links = [];

    /// <summary>The distance between two links.</summary>
    public float offset { get; set; } = 0.075f;

    /// <summary>The templates of the links, used in turn.</summary>
    public Template?[] linkTemplates { get; set; } = [];

    public SceneObject? m_target { get; set; }

    /// <summary>The head of the chain, which is turned in the chain's direction.</summary>
    public SceneObject? m_maotou { get; set; }

    public IReadOnlyList<SceneObject> chains => m_links;

    protected override void OnFrame()
    {
        if (m_target == null || offset <= 0 || linkTemplates.Length == 0 || Array.IndexOf(linkTemplates, null) >= 0)
            return;
        m_links.RemoveAll(static link => link == null);
        var from = m_target.GetPosition();
        var direction = Object.GetPosition() - m_target.GetPosition();
        var count = (int)MathF.Ceiling(direction.Length() / offset);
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
        direction = Vector3.Normalize(direction);
        if (m_maotou != null)
            m_maotou.SetForward(direction);
        for (var i = 0; i < count; i++)
        {
            m_links[i].SetPosition(from + direction * (i * offset));
            m_links[i].SetForward(direction);
        }
    }
}
