namespace Movra.Game;

// Handles taps, drags and pinches, and moves the camera. Distances are the camera's z: the lower, the farther away.
public sealed partial class PreviewerEarthManager
{
    private const float MinTapInterval = 1, LongDragSeconds = 0.2f, RayLength = 100;

    private State m_nextState;
    private bool canClick, canScale, canDrag, isScaling, isDragStart, canSwitchToFarView;
    private double lastClickTime = double.MinValue, lastDragTime;
    private float targetAngle;
    private Tween? m_cameraTween, m_dragTween, m_earthMoveTween;

    public enum State
    {
        None = 0,
        MainView = 2,
        MacroscopicView = 3,
    }

    /// <summary>The current view; None until the camera has arrived after opening.</summary>
    public State m_curState { get; private set; }

    public float initViewDis { get; set; } = -20;

    public float mainViewDis { get; set; } = -13;

    public float macroscopicViewDis { get; set; } = -22.3f;

    public float switchDis { get; set; } = -15.8f;

    public float initRotationAngle { get; set; } = 20;

    public float bornRotationTime { get; set; } = 0.8f;

    public float bornMoveTime { get; set; } = 2.2f;

    /// <summary>
    /// How fast dragging turns a globe, in degrees per second for each unit that the pointer moves in a frame.
    /// </summary>
    public float rotationSpeed { get; set; } = 1.5f;

    public float spaceRotateSpeed { get; set; } = 1.5f;

    /// <summary>How fast the ring turns to the nearest globe after a drag, in degrees per second.</summary>
    public float spaceResetSpeed { get; set; } = 2;

    public float spaceLimitResetTime { get; set; } = 1.2f;

    public float springBackTime { get; set; } = 0.5f;

    /// <summary>How long the camera waits after a pinch before it returns to the view's distance, in seconds.</summary>
    public float delayTime { get; set; } = 0.8f;

    private static bool HasOneFinger => PointerEvents.Current.Touches.Count <= 1;

    private float Distance
    {
        get => Camera.Transform.LocalPosition.Z;
        set => Camera.Transform.LocalPosition = new Vector3(0, 0, value);
    }

    /// <summary>
    /// The ring's angle in degrees. It isn't limited to a full turn, so that the ring always turns the short way to the
    /// next globe.
    /// </summary>
    private float RingAngle
    {
        get;
        set => m_earthRoot.Transform.LocalRotation = Rotations.FromAxisAngle(Vector3.UnitZ, field = value);
    }

    private PreviewerEarth? FrontGlobe => m_curState == State.MacroscopicView ? FindNearestGlobe() : m_current;

    public void OnTouchScale(Vector3 pos)
    {
        if (!canScale)
            return;
        (canClick, canDrag, isScaling) = (false, false, true);
        m_cameraTween?.Stop();
        Distance = pos.Z;
    }

    public void OnTouchScaleEnd()
    {
        if (!canScale || !isScaling)
            return;
        isScaling = false;
        isDragStart = false;
        canClick = true;
        canDrag = true;
        lastClickTime = Time.Now;
        var isFar = m_curState == State.MacroscopicView;
        var isBeyond = isFar ? Distance < macroscopicViewDis : Distance > mainViewDis;
        MoveCamera(isFar ? macroscopicViewDis : mainViewDis, springBackTime).Delay(isBeyond ? 0 : delayTime);
        if (m_dragTween is not { IsDone: false })
            SnapRing();
    }

    public void OnDragStart()
    {
        if (!canDrag || !HasOneFinger)
            return;
        lastDragTime = Time.Now;
        isDragStart = true;
        m_dragTween?.Stop();
        if (m_curState == State.MacroscopicView)
            targetAngle = RingAngle;
    }

    public void OnDrag(float dx, float dy)
    {
        if (!canDrag || !isDragStart || !HasOneFinger)
            return;
        if (Time.Now - lastDragTime > LongDragSeconds)
            (lastDragTime, canScale) = (Time.Now, false);
        if (m_curState == State.MacroscopicView)
        {
            RingAngle = targetAngle += dx * spaceRotateSpeed * Time.Delta;
            return;
        }
        var globe = m_current!.EarthTrans;
        var step = rotationSpeed * Time.Delta;
        globe.RotateAround(globe.Position, Vector3.UnitY, -dx * step);
        globe.RotateAround(globe.Position, Vector3.UnitX, dy * step);
    }

    public void OnDragEnd()
    {
        if (!canDrag)
            return;
        (canScale, isDragStart) = (true, false);
        if (m_curState == State.MacroscopicView)
            SnapRing();
    }

    /// <summary>Turns the ring to the next or the previous globe.</summary>
    public void MoveEarth(bool isNext)
    {
        if (m_curState != State.None && m_earthList.ElementAtOrDefault(FrontGlobe!.Id + (isNext ? 1 : -1)) is { } next)
            MoveTargetEarth(next, keepsFarView: true);
    }

    /// <param name="point">The tapped point of the picture, from (0, 0) at the lower left to (1, 1).</param>
    /// <param name="enter">Called with a tapped kingdom. Returns whether the player enters it.</param>
    public void OnClick(Vector2 point, Func<int, bool> enter)
    {
        if (!canClick || isScaling || !HasOneFinger || Time.Now - lastClickTime <= MinTapInterval)
            return;
        lastClickTime = Time.Now;
        if (!PhysicsWorld.Current.Raycast(Camera.ViewportPointToRay(point), out var hit, RayLength, 1 << Layer))
            return;
        switch (hit.Collider.Object.Name.Split('_'))
        {
            case ["EarthCollider", var index]:
                MoveTargetEarth(m_earthList[index.AsNumber()], keepsFarView: false);
                break;
            case ["KingdomCollider", var kid]:
                UIMgr.instance.PlaySound("sound/click_button_public", "Voice_Sound2");
                AllowInput(!enter(kid.AsNumber()));
                break;
        }
    }

    public void GoToKingdom(int kid)
    {
        if (GetKingdomData(kid) is not { } kingdom)
            return;
        MoveTargetEarth(m_earthList[kingdom.EarthIndex], keepsFarView: false);
        AllowInput(false);
        m_dragTween = TurnGlobe(GetFacingRotation(kingdom), springBackTime).Then(() => AllowInput(true));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Object.Transform.Position = new Vector3(-1000, 0, 1000);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_current == null)
            return;
        FitPicture();
        if (m_curState == State.MacroscopicView && Distance > switchDis)
            m_nextState = State.MainView;
        else if (m_curState == State.MainView && canSwitchToFarView && Distance <= switchDis)
            m_nextState = State.MacroscopicView;
        if (m_nextState != State.None)
        {
            (m_curState, m_nextState) = (m_nextState, State.None);
            foreach (var earth in m_earthList)
                earth.EarthCollider.SetActive(m_curState == State.MacroscopicView);
            if (m_curState == State.MacroscopicView)
                HideKingdomCards(m_current);
        }
        SetCurrent(FrontGlobe!);
        UpdateModels();
        UpdateCards();
    }

    /// <summary>
    /// Returns the rotation of a globe that turns a kingdom to the camera, with north up. The globe has to be in front.
    /// </summary>
    private static Quaternion GetFacingRotation(KingdomData kingdom) =>
        Quaternion.Inverse(Rotations.LookRotation(-kingdom.KingdomPoint.Transform.LocalPosition, Vector3.UnitY));

    private void StartOpeningFlight(KingdomData kingdom)
    {
        Distance = initViewDis;
        m_current!.EarthTrans.LocalRotation =
            Rotations.FromAxisAngle(Vector3.UnitY, initRotationAngle) * GetFacingRotation(kingdom);
        TurnGlobe(GetFacingRotation(kingdom), bornRotationTime).Ease(Easing.Linear);
        MoveCamera(mainViewDis, bornMoveTime).Then(() =>
        {
            m_nextState = State.MainView;
            AllowInput(true);
        });
    }

    private void MoveTargetEarth(PreviewerEarth next, bool keepsFarView)
    {
        UIMgr.instance.PlaySound("sound/click_button2_public", "Voice_Sound2");
        m_dragTween?.Stop();
        SetCurrent(next);
        targetAngle = next.Angle;
        AllowInput(false);
        if (!keepsFarView && m_curState == State.MacroscopicView)
        {
            canSwitchToFarView = false;
            m_nextState = State.MainView;
            MoveCamera(mainViewDis, springBackTime).Then(() => canSwitchToFarView = true);
        }
        m_earthMoveTween?.Stop();
        m_earthMoveTween = TurnRing(next.Angle, springBackTime).Then(() => AllowInput(true));
    }

    /// <summary>
    /// Turns the ring until the globe in front faces the camera. This takes a fixed time if the player has dragged the
    /// ring past its first or last globe.
    /// </summary>
    private void SnapRing()
    {
        var angle = FrontGlobe!.Angle;
        var isPastEnd = targetAngle > m_earthList[0].Angle || targetAngle < m_earthList[^1].Angle;
        m_dragTween?.Stop();
        if (RingAngle != angle)
            m_dragTween = TurnRing(angle,
                isPastEnd ? spaceLimitResetTime : Math.Abs(RingAngle - angle) / spaceResetSpeed);
        targetAngle = angle;
    }

    private Tween MoveCamera(float distance, float seconds)
    {
        m_cameraTween?.Stop();
        return m_cameraTween = Tween.Value(Distance, distance, seconds, z => Distance = z, Object).Ease(Easing.OutQuad);
    }

    private Tween TurnRing(float angle, float seconds) =>
        Tween.Value(RingAngle, angle, seconds, value => RingAngle = value, Object).Ease(Easing.OutQuad);

    private Tween TurnGlobe(Quaternion to, float seconds)
    {
        var (globe, from) = (m_current!.EarthTrans, m_current.EarthTrans.LocalRotation);
        return Tween.Value(0, 1, seconds, progress =>
            globe.LocalRotation = Quaternion.Slerp(from, to, progress), Object);
    }

    private void AllowInput(bool isAllowed) => canClick = canScale = canDrag = isAllowed;
}
