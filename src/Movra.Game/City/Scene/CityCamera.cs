namespace Movra.Game;

/// <summary>The camera in the city. Dragging moves the view; the mouse wheel and pinching zoom.</summary>
public sealed class CityCamera : XSmartBehaviour, IDragReceiver, IScrollReceiver
{
    /// <summary>Fired when <see cref="IsNear"/> changes.</summary>
    public const string NearChanged = "city_camera_near";

    private const float ZoomStep = 0.86f;
    private const float ZoomSpeed = 12;
    private const float Deceleration = 5;
    private const float MoveSeconds = 0.4f;

    private Vector2 m_velocity;
    private Vector2 m_zoomPixel;
    private float m_targetDistance;
    private float m_pinchDistance;
    private bool m_isDragging;
    private Tween? m_move;
    private StdCallbackFunc? m_onArrival;
    private int m_followedVersion;

    /// <summary>The point on the ground in the middle of the view, as x and z.</summary>
    public Vector2 Center { get; set; }

    public float Distance { get; set; } = 40;

    /// <summary>Minimum and maximum of <see cref="Distance"/>.</summary>
    public Vector2 Distances { get; set; } = new(20, 60);

    /// <summary>Downward angle in degrees, at the minimum and at the maximum distance.</summary>
    public Vector2 Slopes { get; set; } = new(36, 46);

    /// <summary>The area that <see cref="Center"/> can't leave.</summary>
    public Rect Area { get; set; } = new(-20, -20, 40, 40);

    /// <summary>Maximum distance after the camera has moved to a building by itself.</summary>
    public float FocusDistance { get; set; } = 32;

    /// <summary>Whether the camera is close enough for the buildings to show their names.</summary>
    public bool IsNear { get; private set; }

    /// <summary>An object that the camera follows. The player can't drag the view meanwhile.</summary>
    [NotInTemplate]
    public SceneObject? Followed { get; set; }

    /// <summary>
    /// Whether the player can drag the view. Other code sets this to false while it moves the camera.
    /// </summary>
    public bool canDrag { get => field && Followed == null && UIMain.inCity; set; } = true;

    public bool isMoving => m_move is { IsRunning: true };

    /// <summary>Extends <see cref="Area"/> to include a position in the scene.</summary>
    public void ExtendArea(Vector3 position)
    {
        var (x, z) = (Math.Min(Area.X, position.X), Math.Min(Area.Y, position.Z));
        Area = new Rect(x, z, Math.Max(Area.Right, position.X) - x, Math.Max(Area.Top, position.Z) - z);
    }

    /// <summary>Moves the camera so that a position in the scene gets into the middle of the view.</summary>
    /// <param name="onArrival">Called on arrival, or as soon as the player interrupts the movement. Not called if
    /// another movement begins.</param>
    public void MoveTo(Vector3 position, float distance, StdCallbackFunc? onArrival)
    {
        StopMoving();
        m_onArrival = onArrival;
        ExtendArea(position);
        var from = Center;
        var to = ClampToArea(new Vector2(position.X, position.Z));
        var startDistance = Distance;
        var endDistance = Math.Clamp(distance, Distances.X, Distances.Y);
        if (Vector2.Distance(from, to) < 0.01f && Math.Abs(startDistance - endDistance) < 0.01f)
        {
            Arrive();
            return;
        }
        var followed = Followed;
        m_move = Tween.Value(0, 1, MoveSeconds, progress =>
        {
            (Center, Distance) = (Vector2.Lerp(from, to, progress), float.Lerp(startDistance, endDistance, progress));
            m_targetDistance = Distance;
            UpdateTransform();
        }, Object).Ease(Easing.InOutQuad).Then(() =>
        {
            // Stays here until the followed object moves again.
            if (followed != null)
                m_followedVersion = followed.Transform.Version;
            Arrive();
        });
    }

    /// <summary>Moves the camera back to where this component last placed it, after other code has moved it.</summary>
    public void Restore() => UpdateTransform();

    public bool OnDragStarted()
    {
        if (canDrag)
        {
            StopMoving();
            Arrive();
        }
        return m_isDragging = canDrag;
    }

    public void OnDragged(Vector2 pixels)
    {
        if (m_pinchDistance > 0 || !canDrag)
            return;
        var pointer = PointerEvents.Current.Pointer.Position;
        var offset = GroundPoint(pointer - pixels) - GroundPoint(pointer);
        m_velocity = Time.RealDelta > 0 ? Vector2.Lerp(m_velocity, offset / Time.RealDelta, 0.5f) : Vector2.Zero;
        MoveBy(offset);
    }

    public void OnDragEnded() => m_isDragging = false;

    public void OnScroll(Vector2 steps)
    {
        if (canDrag)
            ZoomTo(m_targetDistance * MathF.Pow(ZoomStep, steps.Y), PointerEvents.Current.Pointer.Position);
    }

    protected override void OnStart()
    {
        m_targetDistance = Distance;
        PointerEvents.Current.Fallback = Object;
        UpdateTransform();
    }

    protected override void OnRenderFrameUpdate()
    {
        Pinch();
        var seconds = Math.Min(Time.RealDelta, 0.1f);
        if (Math.Abs(m_targetDistance - Distance) > 0.01f)
        {
            // Keep the ground point below the pointer at the same pixel while zooming.
            var groundPoint = GroundPoint(m_zoomPixel);
            Distance = float.Lerp(Distance, m_targetDistance, 1 - MathF.Exp(-ZoomSpeed * seconds));
            UpdateTransform();
            MoveBy(groundPoint - GroundPoint(m_zoomPixel));
        }
        if (Followed != null && Followed.Transform.Version != m_followedVersion && !isMoving)
            Follow(Followed.Transform, seconds);
        if (m_isDragging || m_velocity == Vector2.Zero)
            return;
        MoveBy(m_velocity * seconds);
        m_velocity *= MathF.Exp(-Deceleration * seconds);
        if (m_velocity.Length() < 0.05f)
            m_velocity = Vector2.Zero;
    }

    private void Follow(Transform target, float seconds)
    {
        var offset = ClampToArea(new Vector2(target.Position.X, target.Position.Z)) - Center;
        if (offset.Length() < 0.05f)
            m_followedVersion = target.Version;
        else
            MoveBy(offset * (1 - MathF.Exp(-Deceleration * seconds)));
    }

    private void Pinch()
    {
        if (!canDrag || PointerEvents.Current.Touches is not [var a, var b])
        {
            m_pinchDistance = 0;
            return;
        }
        var touchDistance = Math.Max(1, Vector2.Distance(a.Position, b.Position));
        if (m_pinchDistance > 0)
            ZoomTo(m_targetDistance * m_pinchDistance / touchDistance, (a.Position + b.Position) / 2);
        m_pinchDistance = touchDistance;
    }

    private void ZoomTo(float distance, Vector2 pixel)
    {
        m_move?.Stop();
        Arrive();
        m_targetDistance = Math.Clamp(distance, Distances.X, Distances.Y);
        m_zoomPixel = pixel;
    }

    private void Arrive()
    {
        var onArrival = m_onArrival;
        m_onArrival = null;
        onArrival?.Invoke();
    }

    private void StopMoving()
    {
        m_move?.Stop();
        m_velocity = Vector2.Zero;
        m_targetDistance = Distance;
    }

    private void MoveBy(Vector2 offset)
    {
        Center = ClampToArea(Center + offset);
        UpdateTransform();
    }

    private Vector2 ClampToArea(Vector2 center) =>
        Vector2.Clamp(center, new Vector2(Area.X, Area.Y), new Vector2(Area.Right, Area.Top));

    private void UpdateTransform()
    {
        var zoomFraction = (Distance - Distances.X) / Math.Max(1, Distances.Y - Distances.X);
        var (sin, cos) = MathF.SinCos(float.Lerp(Slopes.X, Slopes.Y, zoomFraction) * MathF.PI / 180);
        var forward = new Vector3(0, -sin, cos);
        Transform.Position = new Vector3(Center.X, 0, Center.Y) - forward * Distance;
        Transform.Forward = forward;
        if (IsNear == Distance <= FocusDistance + 1)
            return;
        IsNear = !IsNear;
        GlobalManager.instance.eventService.FireEvent(NearChanged, JsonTree.Empty);
    }

    /// <summary>Returns the x and z of the ground point that is visible at a pixel.</summary>
    private Vector2 GroundPoint(Vector2 pixel)
    {
        var ray = Object.Need<Camera>().ScreenPointToRay(pixel);
        var length = -ray.Origin.Y / Math.Min(-0.05f, ray.Direction.Y);
        return new Vector2(ray.Origin.X + ray.Direction.X * length, ray.Origin.Z + ray.Direction.Z * length);
    }
}
