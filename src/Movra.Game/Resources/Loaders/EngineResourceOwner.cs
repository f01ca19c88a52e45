namespace Movra.Game;

/// <summary>Owns one engine object. Destroys it when given another one, or when disposed.</summary>
public sealed class EngineResourceOwner<T> : IDisposable where T : EngineObject
{
    private T? m_resource;

    public T? value => m_resource != null ? m_resource : null;

    public void Own(T? res)
    {
        Dispose();
        m_resource = res;
    }

    public void UnOwn() => m_resource = null;

    public void Dispose()
    {
        EngineObject.Destroy(m_resource);
        m_resource = null;
    }
}
