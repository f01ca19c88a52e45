namespace Movra.Game;

/// <summary>
/// Base of the states that keep the camera on an object. The camera glides to the pose "to", starting from the pose
/// "from" or from its current one.
/// </summary>
public abstract class CameraFollowState(string name, CameraController controller) : CameraState(name, controller)
{
    protected const float m_pitchSpeed = 4;
    protected const float m_followSpeed = 4;

    protected CameraProp m_to;

    /// <summary>An offset along the axes of the battlefield: X to its right, Z in the attack direction.</summary>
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

    /// <summary>Moves the point that the camera looks at towards a target.</summary>
    protected Vector3 Follow(Vector3 target, float rate) =>
        (View.m_lookat_pos = Vector3.Lerp(View.m_lookat_pos ?? target, target, LerpFactor(rate))).Value;

    /// <summary>Moves the current pose towards the target pose.</summary>
    protected void Glide(float distance, float distanceRate, float yawRate, float seeRate)
    {
        ref var now = ref View.m_cur;
        now.distance.val = float.Lerp(now.distance, distance, LerpFactor(distanceRate));
        now.yaw.val = Turn(now.yaw, m_to.yaw, yawRate);
        now.see.val = Turn(now.see, m_to.see, seeRate);

        static float Turn(float angle, float to, float rate) =>
            Math.Abs(to - angle) < 0.1f ? to : float.Lerp(angle, to, LerpFactor(rate));
    }

    /// <summary>Looks across the battlefield: from its right at a yaw of 0, and from behind side A at 90.</summary>
    protected void PlaceFromSide(Vector3 lookAt, float distance)
    {
        var orbit = Orbit(distance, View.m_cur.see, View.m_cur.yaw);
        var grid = GridManager.instance;
        Place(
            lookAt + grid.GetForwardDirection() * orbit.X + grid.GetUpDirection() * orbit.Y
                - grid.GetRightDirection() * orbit.Z, lookAt);
    }

    /// <summary>Looks at the point on the battlefield's middle line that is level with an object.</summary>
    /// <returns>The point that the camera is moving to look at.</returns>
    protected Vector3 ShowFromSide(SceneObject target, float rate)
    {
        const float DistanceYawFactor = 0.5f;
        var ahead = GlobalManager.GetAttackDirection();
        var origin = GlobalManager.instance.GetMidLineOrigin();
        var along = ahead * (Vector3.Dot(ahead, target.GetPosition() - origin) + m_targetOffset.Z)
            + GlobalManager.instance.GetRightDirection() * m_targetOffset.X;
        var point = GridManagerBase.OnGround(origin + along) + Vector3.UnitY * m_targetOffset.Y;
        Glide(m_to.distance, m_pitchSpeed, 1, 1);
        var turned = 1 - MathF.Cos(View.m_cur.yaw * Rotations.ToRadians);
        PlaceFromSide(Follow(point, rate), View.m_cur.distance * (1 + DistanceYawFactor * turned));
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

    /// <summary>The current pose and the point that the camera looks at.</summary>
    public sealed class SharedView
    {
        public CameraProp m_cur;
        public Vector3? m_lookat_pos;
    }
}
