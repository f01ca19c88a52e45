namespace Movra.Game;

/// <summary>
/// Scrolls its object's texture and fades the alpha of its tint from <see cref="SetColor_a"/> to <see
/// cref="SetColor_b"/>, faster with each frame.
/// </summary>
public sealed class UvAnims : Component
{
    /// <summary>
    /// Whether to destroy the object when the alpha reaches that of <see cref="SetColor_b"/>. Has no effect with <see
    /// cref="AutoRest"/>.
    /// </summary>
    public bool AutoDelete_a;

    /// <summary>Like <see cref="AutoDelete_a"/>, but only if the alpha has decreased.</summary>
    public bool AutoDelete_b;

    /// <summary>Whether the alpha changes back and forth between the two colours.</summary>
    public bool AutoRest;

    /// <summary>
    /// With <see cref="AutoRest"/>: whether to destroy the object when the alpha is back at that of <see
    /// cref="SetColor_a"/>.
    /// </summary>
    public bool AutoRestOnce;
    public float XscrollSpeed = 0.5f;
    public float YscrollSpeed = 0.5f;
    public float ColoSpeed;

    /// <summary>Seconds until the alpha starts to change.</summary>
    public float Times;
    public Color SetColor_a;
    public Color SetColor_b;

    /// <summary>How fast the alpha changes. Increases with each frame.</summary>
    public float timenum;

    private Material? m_material;
    private float m_alpha;
    private bool m_isReturning;

    protected override void OnStarted()
    {
        m_material = Object.GetComponent<Renderer>()?.OwnMaterial;
        m_material?.Set("_TintColor", SetColor_a);
        m_alpha = SetColor_a.A;
        Times += (float)Time.Now;
    }

    protected override void OnFrame()
    {
        m_material?.TextureOffset = new Vector2(XscrollSpeed, YscrollSpeed) * (float)Time.Now;
        if (Time.Now < Times)
            return;
        m_material?.Set("_TintColor", SetColor_a.WithAlpha(m_alpha));
        var goal = m_isReturning ? SetColor_a.A : SetColor_b.A;
        m_alpha = Vectors.MoveToward(m_alpha, goal, timenum * ColoSpeed);
        if (m_alpha == goal)
        {
            if (AutoRest ? AutoRestOnce && m_isReturning : AutoDelete_a || (AutoDelete_b && SetColor_a.A >= goal))
                Destroy(Object);
            else if (AutoRest)
                (m_isReturning, timenum) = (!m_isReturning, 0);
        }

        timenum += 0.001f;
    }
}
