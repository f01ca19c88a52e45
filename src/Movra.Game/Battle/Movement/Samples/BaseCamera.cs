namespace Movra.Game;

/// <summary>A camera that keeps to an object, and glides over when it is given another.</summary>
public abstract class BaseCamera : Component
{
    private const float m_lerpMaxTime = 0.5f;

    public SceneObject? Target;

    private SceneObject? m_previous;
    private float m_switchSpeed = 1;
    private float m_lerpTime;

    /// <summary>Where it stood from its target at first.</summary>
    protected Vector3 FirstOffset { get; private set; }

    public void switchTargets(SceneObject newTarget, float speed)
    {
        if (newTarget != Target)
            (m_previous, Target, m_lerpTime, m_switchSpeed) = (Target, newTarget, 0, speed);
    }

    protected override void OnStarted()
    {
        Object.SetParent(null);
        if (Object.GetComponent<Camera>() == null)
            Log.Error($"{Object.Name} has no camera");
        if (Target != null)
            FirstOffset = Transform.Position - Target.GetPosition();
    }

    protected override void OnLateFrame()
    {
        if (Target == null)
            return;
        m_lerpTime = Math.Min(m_lerpMaxTime, m_lerpTime + Time.Delta * m_switchSpeed);
        Show(Vector3.Lerp((m_previous != null ? m_previous : Target).GetPosition(), Target.GetPosition(),
            m_lerpTime / m_lerpMaxTime));
    }

    protected abstract void Show(Vector3 point);
}
