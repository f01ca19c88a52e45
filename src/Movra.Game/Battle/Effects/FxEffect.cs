namespace Movra.Game;

/// <summary>A visual effect. Its object is pooled by type and used again with other parameters.</summary>
public class FxEffect : XBattleSmartBehaviour
{
    protected JsonTree m_prop = JsonTree.Empty;

    public string uid => m_prop.GetString("uid");

    public string fx_type => m_prop.GetString("type");

    public virtual void Init(JsonTree ps)
    {
        m_prop = ps;
        TimeInit(true);
    }

    public virtual void Dispose() => m_prop = JsonTree.Empty;

    /// <summary>Whether it ends by itself after a time.</summary>
    public bool IsSelfDestroy() => m_prop.GetFloat("keep_time") > 0;
}
