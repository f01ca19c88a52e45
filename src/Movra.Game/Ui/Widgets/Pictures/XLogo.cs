namespace Movra.Game;

/// <summary>A logo with an effect. The effect is hidden and destroyed together with the logo.</summary>
public sealed class XLogo : XUIBehaviour
{
    public SceneObject? m_logoFx { get; set; }

    /// <summary>Does nothing, because the effect plays by itself while it is visible.</summary>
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
