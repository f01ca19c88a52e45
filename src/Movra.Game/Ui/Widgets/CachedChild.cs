namespace Movra.Game;

/// <summary>A child by its path, looked up once. Templates may lack it.</summary>
internal struct CachedChild(string path)
{
    private SceneObject? m_known;

    public SceneObject? Of(SceneObject parent)
    {
        if (m_known == null || m_known.IsDying)
            m_known = parent.FindSubObject(path);
        return m_known;
    }
}
