namespace Movra.Game;

/// <summary>A way to lead the camera. States place it late in a frame, when all else has moved.</summary>
public abstract class CameraState(string name, CameraController controller) : IState(name)
{
    protected readonly CameraController m_camCtrl = controller;
    protected readonly Transform m_camTransform = controller.Transform;

    public virtual void OnDrag(Vector2 delta)
    {
    }

    public virtual void OnScroll(float delta)
    {
    }

    public virtual void OnPress(bool pressed)
    {
    }

    public virtual void OnClick()
    {
    }

    /// <summary>The share of the way that is left which this frame covers.</summary>
    protected static float LerpFactor(float rate) => Math.Min(1, Time.Delta * rate);

    /// <summary>From a point to a camera that stands behind it at a yaw of 0.</summary>
    /// <param name="see">Degrees from straight above.</param>
    protected static Vector3 Orbit(float distance, float see, float yaw)
    {
        var (aside, up) = MathF.SinCos(see * Rotations.ToRadians);
        var (x, z) = MathF.SinCos(yaw * Rotations.ToRadians);
        return new Vector3(-aside * x, up, -aside * z) * distance;
    }

    protected void Place(Vector3 position, Vector3 lookAt)
    {
        m_camTransform.Position = position;
        m_camTransform.LookAt(lookAt);
    }
}
