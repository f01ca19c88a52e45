namespace Movra.Game;

/// <summary>Lets a part of an effect grow, turn, rise and fade, from the moment that the effect appears.</summary>
public sealed class FxMotion : Component
{
    private Billboard? m_picture;
    private Vector3 m_position;
    private Quaternion m_rotation;
    private Vector3 m_scale;
    private float m_alpha;
    private float m_age;

    /// <summary>Seconds for which it is unseen at first.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds over which the curves run from 0 to 1.</summary>
    public float Life { get; set; } = 0.5f;

    public bool Loop { get; set; }

    public Curve? Sizes { get; set; }

    /// <summary>For a billboard on the same object.</summary>
    public Curve? Alphas { get; set; }

    /// <summary>Degrees a second about its own axes.</summary>
    public Vector3 Spin { get; set; }

    /// <summary>How far it moves in its life.</summary>
    public Vector3 Drift { get; set; }

    /// <summary>Taken from the pool again.</summary>
    [Callable]
    public void OnCreateObject()
    {
        m_age = 0;
        Show();
    }

    protected override void OnCreated()
    {
        (m_position, m_rotation, m_scale) = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        m_picture = Object.GetComponent<Billboard>();
        m_alpha = m_picture?.Color.A ?? 1;
        Show();
    }

    protected override void OnFrame()
    {
        m_age += Time.Delta;
        Show();
    }

    private void Show()
    {
        var age = m_age - Delay;
        var share = Loop ? Math.Max(0, age) / Life % 1 : Math.Clamp(age / Life, 0, 1);
        // Never quite nothing: the placement has to stay invertible.
        Transform.LocalScale = m_scale * Math.Max(0.001f, age < 0 ? 0 : Sizes?.Evaluate(share) ?? 1);
        Transform.LocalPosition = m_position + Drift * share;
        if (Spin != default)
            Transform.LocalRotation = m_rotation * Rotations.FromEuler(Spin * age);
        if (Alphas != null && m_picture != null)
            m_picture.Color = m_picture.Color.WithAlpha(m_alpha * Math.Clamp(Alphas.Evaluate(share), 0, 1));
    }
}
