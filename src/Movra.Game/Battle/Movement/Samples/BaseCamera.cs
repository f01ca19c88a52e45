/*
 * Blends a point from the previous target to the current one in each late frame and hands it to
 * UpdateView, where the subclass places or turns the camera.
 */
namespace Movra.Game;

/// <summary>A camera that follows an object, and moves smoothly to the next one when its target changes.</summary>
public abstract class BaseCamera : Component
{
    private const float m_lerpMaxTime = 0.5f;

    public SceneObject? Target;

    private SceneObject? m_previous;
    private float m_switchSpeed = 1;
    private float m_lerpTime;

    /// <summary>The camera's original position relative to its target.</summary>
    protected Vector3 InitialOffset { get; private set; }

    public void switchTargets(SceneObject newTarget, float speed)
    {
        // A call with the current target is ignored, so it can't restart a running blend.
        if (newTarget != Target)
            (m_previous, Target, m_lerpTime, m_switchSpeed) = (Target, newTarget, 0, speed);
    }

    protected override void OnStarted()
    {
        Object.SetParent(null);
        if (Object.GetComponent<Camera>() == null)
            Log.Error($"{Object.Name} has no camera");
        if (Target != null)
            InitialOffset = Transform.Position - Target.GetPosition();
    }

    protected override void OnLateFrame()
    {
        if (Target == null)
            return;
        // The time is capped at 0.5, so the blend ends at exactly 1. At speed 1 a switch takes
        // half a second, at speed 2 a quarter.
        m_lerpTime = Math.Min(m_lerpMaxTime, m_lerpTime + Time.Delta * m_switchSpeed);
        UpdateView(Vector3.Lerp((m_previous != null ? m_previous : Target).GetPosition(), Target.GetPosition(),
            m_lerpTime / m_lerpMaxTime));
    }

    protected abstract void UpdateView(Vector3 point);
}
