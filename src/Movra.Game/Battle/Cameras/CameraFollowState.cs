namespace Movra.Game;

/// <summary>
/// Base of the states in which the camera follows an object or a group of units. The state's settings can contain two
/// rows of "scene_camera": "to" has the angles and distance that the camera moves to smoothly, and "from" those that it
/// starts from, instead of its current ones.
/// </summary>
public abstract class CameraFollowState(string name, CameraController controller) : CameraState(name, controller)
{
    protected const float m_pitchSpeed = 4;
    protected const float m_followSpeed = 4;

    protected CameraProp m_to;

    /// <summary>
    /// Shifts the point that the camera looks at: X to the right of the battlefield, Y up and Z in the attack
    /// direction.
    /// </summary>
    protected Vector3 m_targetOffset;

    protected SharedView View => m_camCtrl.view;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (cfg.GetSubJsonTree("to") is { } to)
            m_to.Init(to);
        if (cfg.GetSubJsonTree("from") is { } start)
            View.m_cur.Init(start);
        else if (cfg.GetBool("reset") || View.m_cur.distance == 0)
            View.m_cur = m_to;
    }

    public override void OnLateRenderFrameUpdate()
    {
        if (GlobalManager.isQuitting)
            return;
        if (GlobalManager.instance.globalProperties.GetBool("camera_keys"))
            TuneByKeys(InputState.Current);
        UpdateCameraTransform();
    }

    public override void OnDrag(Vector2 delta)
    {
        m_to.yaw.Add(delta.X);
        m_to.see.Add(delta.Y);
    }

    public override void OnScroll(float delta) => m_to.distance.Add(m_pitchSpeed * delta);

    public override void OnPress(bool pressed)
    {
        if (pressed)
            GlobalManager.RaycastByScreenPos("Box")?.GetComponent<BoxController>()?.OpenBox();
    }

    public virtual SceneObject? GetCameraTarget() => state_ps?.GetSceneObject("target");

    protected abstract void UpdateCameraTransform();

    /// <summary>Moves the point that the camera looks at towards a target, and returns the new point.</summary>
    protected Vector3 MoveLookAtPoint(Vector3 target, float rate) =>
        (View.m_lookat_pos = Vector3.Lerp(View.m_lookat_pos ?? target, target, LerpFactor(rate))).Value;

    /// <summary>Moves the current angles and distance towards those that the camera should reach.</summary>
    protected void MoveTowardPose(float distance, float distanceRate, float yawRate, float seeRate)
    {
        ref var current = ref View.m_cur;
        current.distance.val = float.Lerp(current.distance, distance, LerpFactor(distanceRate));
        current.yaw.val = Turn(current.yaw, m_to.yaw, yawRate);
        current.see.val = Turn(current.see, m_to.see, seeRate);

        static float Turn(float angle, float to, float rate) =>
            Math.Abs(to - angle) < 0.1f ? to : float.Lerp(angle, to, LerpFactor(rate));
    }

    /// <summary>
    /// Makes the camera look at a point on the battlefield: from the right at a yaw of 0, and from behind side A at 90.
    /// </summary>
    protected void PlaceCameraFromSide(Vector3 lookAt, float distance)
    {
        var orbit = GetOrbitOffset(distance, View.m_cur.see, View.m_cur.yaw);
        var grid = GridManager.instance;
        PlaceCamera(
            lookAt + grid.GetForwardDirection() * orbit.X + grid.GetUpDirection() * orbit.Y
                - grid.GetRightDirection() * orbit.Z, lookAt);
    }

    /// <summary>
    /// Moves the camera to look at the point of the battlefield's middle line that is nearest to an object.
    /// </summary>
    /// <returns>The point that the camera will look at when it arrives.</returns>
    protected Vector3 FollowFromSide(SceneObject target, float rate)
    {
        const float DistanceYawFactor = 0.5f;
        var forward = GlobalManager.GetAttackDirection();
        var origin = GlobalManager.instance.GetMidLineOrigin();
        var offset = forward * (Vector3.Dot(forward, target.GetPosition() - origin) + m_targetOffset.Z)
            + GlobalManager.instance.GetRightDirection() * m_targetOffset.X;
        var point = GridManagerBase.SnapToGround(origin + offset) + Vector3.UnitY * m_targetOffset.Y;
        MoveTowardPose(m_to.distance, m_pitchSpeed, 1, 1);
        var yawFactor = 1 - MathF.Cos(View.m_cur.yaw * Rotations.RadiansPerDegree);
        PlaceCameraFromSide(MoveLookAtPoint(point, rate), View.m_cur.distance * (1 + DistanceYawFactor * yawFactor));
        return point;
    }

    private void TuneByKeys(InputState keys)
    {
        if (keys.WasPressed(Key.Left) || keys.WasPressed(Key.Right))
            View.m_cur.yaw.val += keys.WasPressed(Key.Left) ? 5 : -5;
        else if (keys.WasPressed(Key.Up) || keys.WasPressed(Key.Down))
            View.m_cur.see.val += keys.WasPressed(Key.Up) ? 1 : -1;
        else if (keys.WasPressed(Key.X))
            m_targetOffset.X += keys.IsShiftDown ? 0.25f : -0.25f;
    }

    /// <summary>The current angles and distance, and the point that the camera looks at.</summary>
    public sealed class SharedView
    {
        public CameraProp m_cur;
        public Vector3? m_lookat_pos;
    }
}
