/*
 * Start takes the limits from the row "zhucheng"; dragging and scrolling then change only the
 * three stored values, and each late frame update swings the camera toward the offset they give.
 * These values belong to this state, apart from the view that the follow states share.
 */
namespace Movra.Game;

/// <summary>
/// Lets the player turn the camera around a floating island. The angles and distance are kept for the next time.
/// </summary>
public sealed class CameraPiaoDaoState(string name, CameraController controller) : CameraState(name, controller)
{
    private CVal m_distance;
    private CVal m_yawAngle;
    private CVal m_seeAngle;
    private SceneObject? m_target;

    private Vector3 Offset => GetOrbitOffset(m_distance, m_seeAngle, m_yawAngle);

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var row = CameraController.Row("zhucheng") ?? JsonTree.Empty;
        // An angle of 0 counts as not set and takes the row's value, or 273 if the row has none.
        m_yawAngle = Read("yaw", m_yawAngle == 0 ? row.GetFloat("yaw", 273) : m_yawAngle);
        m_seeAngle = Read("see", m_seeAngle == 0 ? row.GetFloat("see", 80) : m_seeAngle);
        m_distance = Read("distance", m_distance < 0.1f ? row.GetFloat("distance", 80) : m_distance);
        m_target = cfg.GetSceneObject("target");
        if (m_target != null && cfg.GetBool("reset", true))
            PlaceCamera(m_target.GetPosition() + Offset, m_target.GetPosition());

        CVal Read(string key, float value) =>
            new() { val = value, minVal = row.GetFloat("min_" + key), maxVal = row.GetFloat("max_" + key) };
    }

    public override void OnLateRenderFrameUpdate()
    {
        if (m_target == null)
            return;
        var targetPosition = m_target.GetPosition();
        // Interpolates the offset from the target, so the camera swings around it, covering half
        // of the remaining turn each frame.
        PlaceCamera(targetPosition + Vectors.Slerp(m_camTransform.Position - targetPosition, Offset, 0.5f),
            targetPosition);
    }

    public override void OnDrag(Vector2 delta)
    {
        m_yawAngle.Add(delta.X * 0.3f);
        m_seeAngle.Add(delta.Y * 0.1f);
    }

    public override void OnScroll(float delta) => m_distance.Add(delta * 2);
}
