namespace Movra.Game;

/// <summary>
/// The player's view of the city: a drag pulls the ground along, the wheel and two fingers bring it closer.
/// </summary>
public sealed class CityCamera : XSmartBehaviour, IDragReceiver, IScrollReceiver
{
    /// <summary>Fired when <see cref="IsNear"/> changes.</summary>
    public const string NearEvent = "city_camera_near";

    private const float ZoomStep = 0.86f;
    private const float ZoomSpeed = 12;
    private const float GlideDrag = 5;
    private const float MoveSeconds = 0.4f;

    private Vector2 m_glide;
    private Vector2 m_zoomPixel;
    private float m_wantedDistance;
    private float m_fingers;
    private bool m_isDragging;
    private Tween? m_move;
    private StdCallbackFunc? m_arrived;
    private int m_seenFollowed;

    /// <summary>The point of the ground in the middle of the view, as x and z.</summary>
    public Vector2 Center { get; set; }

    public float Distance { get; set; } = 40;

    /// <summary>How near and how far it goes.</summary>
    public Vector2 Distances { get; set; } = new(20, 60);

    /// <summary>How steeply it looks down, in degrees, from the nearest and the farthest place.</summary>
    public Vector2 Slopes { get; set; } = new(36, 46);

    /// <summary>Where <see cref="Center"/> stays.</summary>
    public Rect Area { get; set; } = new(-20, -20, 40, 40);

    /// <summary>As near as it comes by itself to what it is to show.</summary>
    public float FocusDistance { get; set; } = 32;

    /// <summary>Whether it is as near as it comes to a building.</summary>
    public bool IsNear { get; private set; }

    /// <summary>What it keeps in the middle whenever that moves; the player can't drag the view meanwhile.</summary>
    [NotInTemplate]
    public SceneObject? Followed { get; set; }

    /// <summary>Off while something else leads the view, or the map lies over it.</summary>
    public bool canDrag { get => field && Followed == null && UIMain.inCity; set; } = true;

    public bool isMoving => m_move is { IsRunning: true };

    /// <summary>Widens <see cref="Area"/> up to a place of the scene.</summary>
    public void Reach(Vector3 place)
    {
        var (x, z) = (Math.Min(Area.X, place.X), Math.Min(Area.Y, place.Z));
        Area = new Rect(x, z, Math.Max(Area.Right, place.X) - x, Math.Max(Area.Top, place.Z) - z);
    }

    /// <summary>Brings a place of the scene into the middle.</summary>
    /// <param name="arrived">Runs at once when the player breaks the way off, and never when another begins.</param>
    public void MoveTo(Vector3 place, float distance, StdCallbackFunc? arrived)
    {
        Rest();
        m_arrived = arrived;
        Reach(place);
        var from = Center;
        var to = Hold(new Vector2(place.X, place.Z));
        var near = Distance;
        var far = Math.Clamp(distance, Distances.X, Distances.Y);
        if (Vector2.Distance(from, to) < 0.01f && Math.Abs(near - far) < 0.01f)
        {
            Arrive();
            return;
        }
        m_move = Tween.Value(0, 1, MoveSeconds, share =>
        {
            (Center, Distance) = (Vector2.Lerp(from, to, share), float.Lerp(near, far, share));
            m_wantedDistance = Distance;
            Place();
        }, Object).Ease(Easing.InOutQuad).Then(Arrive);
    }

    /// <summary>Takes the camera back from whatever has led it meanwhile.</summary>
    public void Restore() => Place();

    public bool OnDragStarted()
    {
        if (canDrag)
        {
            Rest();
            Arrive();
        }
        return m_isDragging = canDrag;
    }

    public void OnDragged(Vector2 pixels)
    {
        if (m_fingers > 0 || !canDrag)
            return;
        var at = PointerEvents.Current.Touch.Position;
        var way = Ground(at - pixels) - Ground(at);
        m_glide = Time.RealDelta > 0 ? Vector2.Lerp(m_glide, way / Time.RealDelta, 0.5f) : Vector2.Zero;
        MoveBy(way);
    }

    public void OnDragEnded() => m_isDragging = false;

    public void OnScroll(Vector2 steps)
    {
        if (canDrag)
            ZoomTo(m_wantedDistance * MathF.Pow(ZoomStep, steps.Y), PointerEvents.Current.Touch.Position);
    }

    protected override void OnStart()
    {
        m_wantedDistance = Distance;
        PointerEvents.Current.Fallback = Object;
        Place();
    }

    protected override void OnRenderFrameUpdate()
    {
        Pinch();
        var seconds = Math.Min(Time.RealDelta, 0.1f);
        if (Math.Abs(m_wantedDistance - Distance) > 0.01f)
        {
            // What is under the pointer stays there.
            var held = Ground(m_zoomPixel);
            Distance = float.Lerp(Distance, m_wantedDistance, 1 - MathF.Exp(-ZoomSpeed * seconds));
            Place();
            MoveBy(held - Ground(m_zoomPixel));
        }
        if (Followed != null && Followed.Transform.Version != m_seenFollowed && !isMoving)
            Follow(Followed.Transform, seconds);
        if (m_isDragging || m_glide == Vector2.Zero)
            return;
        MoveBy(m_glide * seconds);
        m_glide *= MathF.Exp(-GlideDrag * seconds);
        if (m_glide.Length() < 0.05f)
            m_glide = Vector2.Zero;
    }

    private void Follow(Transform target, float seconds)
    {
        var way = Hold(new Vector2(target.Position.X, target.Position.Z)) - Center;
        if (way.Length() < 0.05f)
            m_seenFollowed = target.Version;
        else
            MoveBy(way * (1 - MathF.Exp(-GlideDrag * seconds)));
    }

    private void Pinch()
    {
        if (!canDrag || PointerEvents.Current.Touches is not [var a, var b])
        {
            m_fingers = 0;
            return;
        }
        var apart = Math.Max(1, Vector2.Distance(a.Position, b.Position));
        if (m_fingers > 0)
            ZoomTo(m_wantedDistance * m_fingers / apart, (a.Position + b.Position) / 2);
        m_fingers = apart;
    }

    private void ZoomTo(float distance, Vector2 pixel)
    {
        m_move?.Stop();
        Arrive();
        m_wantedDistance = Math.Clamp(distance, Distances.X, Distances.Y);
        m_zoomPixel = pixel;
    }

    private void Arrive()
    {
        var arrived = m_arrived;
        m_arrived = null;
        arrived?.Invoke();
    }

    private void Rest()
    {
        m_move?.Stop();
        m_glide = Vector2.Zero;
        m_wantedDistance = Distance;
    }

    private void MoveBy(Vector2 way)
    {
        Center = Hold(Center + way);
        Place();
    }

    private Vector2 Hold(Vector2 center) =>
        Vector2.Clamp(center, new Vector2(Area.X, Area.Y), new Vector2(Area.Right, Area.Top));

    private void Place()
    {
        var share = (Distance - Distances.X) / Math.Max(1, Distances.Y - Distances.X);
        var (sin, cos) = MathF.SinCos(float.Lerp(Slopes.X, Slopes.Y, share) * MathF.PI / 180);
        var forward = new Vector3(0, -sin, cos);
        Transform.Position = new Vector3(Center.X, 0, Center.Y) - forward * Distance;
        Transform.Forward = forward;
        if (IsNear == Distance <= FocusDistance + 1)
            return;
        IsNear = !IsNear;
        GlobalManager.instance.eventService.FireEvent(NearEvent, JsonTree.Empty);
    }

    /// <summary>The point of the ground under a pixel.</summary>
    private Vector2 Ground(Vector2 pixel)
    {
        var ray = Object.Need<Camera>().ScreenPointToRay(pixel);
        var length = -ray.Origin.Y / Math.Min(-0.05f, ray.Direction.Y);
        return new Vector2(ray.Origin.X + ray.Direction.X * length, ray.Origin.Z + ray.Direction.Z * length);
    }
}
