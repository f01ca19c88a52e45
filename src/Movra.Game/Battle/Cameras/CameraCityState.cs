namespace Movra.Game;

/// <summary>
/// Moves the camera to an object in the city and calls "cb" on arrival. If "canDrag" is set, the player can then pan
/// the view within the limits of the row "to".
/// </summary>
public class CameraCityState(string name, CameraController controller) : CameraFollowState(name, controller)
{
    /// <summary>How far a drag across the whole screen pans the view, in world units.</summary>
    private const float PanUnits = 16;

    private XCallbackFunc? cb;

    public bool canDrag
    {
        get;
        set
        {
            field = value;
            m_camCtrl.cityCamera?.canDrag = value;
        }
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        canDrag = cfg.GetBool("canDrag");
        cb = cfg.GetObject("cb") as XCallbackFunc;
        if (m_camCtrl.cityCamera is { } city && GetCameraTarget() is { IsDestroyed: false } target)
            city.MoveTo(target.GetPosition() + m_to.Offset, m_to.distance, Arrive);
    }

    public override void OnLogicFrameUpdate()
    {
        if (!canDrag || InputState.Current.Touch is not { Phase: TouchPhase.Moved } touch || TaskController.isGuiding
            || !UIMain.inCity
            || InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.ManualMove
            || GlobalManager.instance.currentCTOState is not null)
            return;
        var screen = GameHost.Current.Application;
        m_to.offsetX.Add(-touch.Delta.X / screen.ScreenWidth * PanUnits);
        m_to.offsetZ.Add(-touch.Delta.Y / screen.ScreenHeight * PanUnits);
    }

    protected override void UpdateCameraTransform()
    {
        if (m_camCtrl.cityCamera != null || GetCameraTarget() is not { IsDestroyed: false } target)
            return;
        var point = target.GetPosition() + m_to.Offset;
        MoveTowardPose(m_to.distance, m_to.pitchSpeed, m_to.yawSpeed, m_to.seeSpeed);
        var goal = point + GetOrbitOffset(View.m_cur.distance, View.m_cur.see, View.m_cur.yaw);
        PlaceCamera(Vector3.Lerp(m_camTransform.Position, goal, LerpFactor(m_to.followSpeed)),
            MoveLookAtPoint(point, m_to.followSpeed));
        if (Vector3.Distance(m_camTransform.Position, goal) < 0.1f)
            Arrive();
    }

    private void Arrive()
    {
        var callback = cb;
        cb = null;
        callback?.Invoke(state_ps ?? JsonTree.Empty);
    }
}
