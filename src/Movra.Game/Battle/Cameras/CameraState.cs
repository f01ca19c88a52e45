namespace Movra.Game;

/// <summary>
/// A state of the camera. States move the camera late in a frame, after all other objects have moved.
/// </summary>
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

    /// <summary>Returns the fraction of the remaining distance that the camera covers in this frame.</summary>
    protected static float LerpFactor(float rate) => Math.Min(1, Time.Delta * rate);

    /// <summary>
    /// Returns the offset from a point to a camera that looks at it. At a yaw of 0, the camera is on the negative Z
    /// side.
    /// </summary>
    /// <param name="see">The angle from straight above, in degrees.</param>
    protected static Vector3 GetOrbitOffset(float distance, float see, float yaw)
    {
        var (horizontal, up) = MathF.SinCos(see * Rotations.RadiansPerDegree);
        var (x, z) = MathF.SinCos(yaw * Rotations.RadiansPerDegree);
        return new Vector3(-horizontal * x, up, -horizontal * z) * distance;
    }

    protected void PlaceCamera(Vector3 position, Vector3 lookAt)
    {
        m_camTransform.Position = position;
        m_camTransform.LookAt(lookAt);
    }
}
