namespace Movra.Game;

/// <summary>Makes a cloud drift around within its cell.</summary>
public sealed class XMapCloud : Component
{
    private const float DriftSeconds = 4;

    private Vector3 m_from, m_to;
    private float m_secondsLeft;

    protected override void OnFrame()
    {
        if ((m_secondsLeft -= Time.Delta) <= 0)
        {
            var random = GlobalManager.random;
            (m_from, m_to, m_secondsLeft) =
                (Transform.LocalPosition, new Vector3(random.Next(-100, 100), random.Next(-50, 50), 0), DriftSeconds);
        }
        Transform.LocalPosition = Vector3.Lerp(m_to, m_from, m_secondsLeft / DriftSeconds);
    }
}
