namespace Movra.Game;

/// <summary>Dims the scene while a rage skill is shown.</summary>
public class ScreenEffectManager : Component
{
    private SceneObject? m_dimmerEffect;

    public static ScreenEffectManager instance { get; private set; } = null!;

    public void ShowScreenDimmed(bool isDimmed)
    {
        if (isDimmed && m_dimmerEffect == null)
            m_dimmerEffect = GlobalManager.CreateTemplate(Object, "DimmerPlane");
        if (m_dimmerEffect != null)
            m_dimmerEffect.SetActive(isDimmed);
    }

    protected override void OnCreated() => instance = this;
}
