/*
 * Eases the camera towards the building's "camera_pos" on each late render frame until it is less
 * than 0.1 away. High performance mode lasts from Start until that arrival or End, whichever comes
 * first.
 */
namespace Movra.Game;

/// <summary>Moves the camera to the position that is marked in the building's model.</summary>
public sealed class CameraBuildingState(string name, CameraController controller) : CameraState(name, controller)
{
    private const float FollowRate = 4;

    private SceneObject? m_lookAt;
    private SceneObject? m_anchor;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var building = cfg.GetSceneObject("building");
        (m_lookAt, m_anchor) = (building?.Find("look_at"), building?.Find("camera_pos"));
        BatteryMgr.instance.StartHighPerfMode();
    }

    public override void OnLateRenderFrameUpdate()
    {
        if (m_lookAt == null || m_anchor == null)
            return;
        PlaceCamera(Vector3.Lerp(m_camTransform.Position, m_anchor.GetPosition(), LerpFactor(FollowRate)),
            m_lookAt.GetPosition());
        if (Vector3.Distance(m_camTransform.Position, m_anchor.GetPosition()) >= 0.1f)
            return;
        // Without an anchor the later frames return early, so the camera rests here.
        m_anchor = null;
        BatteryMgr.instance.StartLowPerfMode();
    }

    public override void End()
    {
        base.End();
        // Needed if the state ends before the camera has arrived.
        BatteryMgr.instance.StartLowPerfMode();
    }
}
