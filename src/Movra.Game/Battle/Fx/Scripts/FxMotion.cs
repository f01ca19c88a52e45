namespace Movra.Game;

/// <summary>
/// Animates the size, rotation, position and transparency of a part of an effect, starting when the effect appears.
/// </summary>
public sealed class FxMotion : Component
{
    private Billboard? m_billboard;
    private Vector3 m_position;
    private Quaternion m_rotation;
    private Vector3 m_scale;
    private float m_alpha;
    private float m_age;

    /// <summary>Seconds until the part becomes visible.</summary>
    public float Delay { get; set; }

    /// <summary>
    /// The duration of the animation in seconds. The curves are evaluated from 0 to 1 during this time.
    /// </summary>
    public float Life { get; set; } = 0.5f;

    public bool Loop { get; set; }

    public Curve? Sizes { get; set; }

    /// <summary>A factor for the alpha of the billboard on the same object.</summary>
    public Curve? Alphas { get; set; }

    /// <summary>The rotation about the part's own axes, in degrees per second.</summary>
    public Vector3 Spin { get; set; }

    /// <summary>How far the part moves during <see cref="Life"/>.</summary>
    public Vector3 Drift { get; set; }

    /// <summary>Restarts the animation. Called when the effect is taken from the pool.</summary>
    [Callable]
    public void OnCreateObject()
    {
        m_age = 0;
        ApplyCurves();
    }

    protected override void OnCreated()
    {
        (m_position, m_rotation, m_scale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        m_billboard = Object.GetComponent<Billboard>();
        m_alpha = m_billboard?.Color.A ?? 1;
        ApplyCurves();
    }

    protected override void OnFrame()
    {
        m_age += Time.Delta;
        ApplyCurves();
    }

    private void ApplyCurves()
    {
        var age = m_age - Delay;
        var progress = Loop ? Math.Max(0, age) / Life % 1 : Math.Clamp(age / Life, 0, 1);
        // The scale is never exactly 0, because the transform has to stay invertible.
        Transform.LocalScale = m_scale * Math.Max(0.001f, age < 0 ? 0 : Sizes?.Evaluate(progress) ?? 1);
        Transform.LocalPosition = m_position + Drift * progress;
        if (Spin != default)
            Transform.LocalRotation = m_rotation * Rotations.FromEuler(Spin * age);
        if (Alphas != null && m_billboard != null)
            m_billboard.Color = m_billboard.Color.WithAlpha(m_alpha * Math.Clamp(Alphas.Evaluate(progress), 0, 1));
    }
}
