namespace Movra.Game;

/// <summary>Owns the effect that plays on a logo.</summary>
public sealed class XLogo : XUIBehaviour
{
    public SceneObject? m_logoFx { get; set; }

    /// <summary>The effect plays by itself while it is shown, so there is nothing to start.</summary>
    public void ShowFx()
    {
    }

    protected override void OnStart()
    {
    }

    protected override void OnDisabled()
    {
        if (m_logoFx != null)
            m_logoFx.SetActive(false);
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting && m_logoFx != null)
            Destroy(m_logoFx);
    }
}
