namespace Movra.Game;

/// <summary>Follows its target from above. The mouse wheel zooms, the left and right keys rotate the camera.</summary>
public sealed class TopDownCamera : BaseCamera
{
    public float currentZoom = 5;
    public float minZoom = 2.5f;
    public float maxZoom = 12;
    public float zoomStep = 0.5f;

    private float m_yaw;

    protected override void UpdateView(Vector3 point)
    {
        currentZoom = Math.Clamp(currentZoom - Math.Sign(InputState.Current.WheelDelta.Y) * zoomStep, minZoom, maxZoom);
        m_yaw -= InputState.Current.GetAxis("Horizontal");
        Transform.Position = point
            + MathUtils.Direction(Vector3.Transform(InitialOffset, Rotations.FromEuler(0, m_yaw, 0))) * currentZoom;
        Transform.LookAt(point);
    }
}
