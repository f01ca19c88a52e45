namespace Movra.Game;

/// <summary>
/// A piece of wood, maize or stone on the ground or in the air. It disappears when it reaches its target.
/// </summary>
public sealed class ResDropItem : XSmartBehaviour
{
    private const float flySpeed = 25;
    private const float height = 5;
    private const float ArrivalDistance = 0.2f;
    private const float TurnRate = 10;
    private const float ThrowSeconds = 0.45f;

    private SceneObject? m_target;
    private StdCallbackFunc? m_cb;

    /// <summary>When the piece can be picked up.</summary>
    private double m_time;
    private Vector3 midPoint;
    private Vector3 forwardTo;

    public enum enFlyState
    {
        NoInit,
        Idle,
        Flying1,
        Flying2,
        Reach,
    }

    /// <summary>Name of the resource that the piece counts as, such as "res_wood".</summary>
    public string type { get; private set; } = "";

    public enFlyState m_state { get; private set; }

    /// <param name="flyDelayTime">Seconds before the piece can be picked up.</param>
    public static ResDropItem Create(string template, string resType, float flyDelayTime)
    {
        var piece = GlobalManager.CreateTemplate(GlobalManager.sceneRoot, template)!.AddComponent<ResDropItem>();
        piece.Init(resType, flyDelayTime);
        return piece;
    }

    public void Init(string resType, float flyDelayTime) =>
        (type, m_time, m_state) =
            (resType, Time.Now + flyDelayTime, flyDelayTime > 0 ? enFlyState.NoInit : enFlyState.Idle);

    public bool IsIdle() => m_state == enFlyState.Idle;

    /// <summary>Throws the piece in an arc that ends on the ground.</summary>
    public void Throw(Vector3 from, Vector3 offset)
    {
        Transform.Position = from;
        Transform.Forward = offset;
        Tween.Value(0, 1, ThrowSeconds,
            t => Transform.Position = from + offset * t + Vector3.UnitY * (1 - t) * (0.5f + 2 * t), Object);
    }

    public void FlyTo(SceneObject target, StdCallbackFunc? cb)
    {
        m_target = target;
        m_cb = cb;
        forwardTo = Transform.Right;
        m_state = enFlyState.Flying2;
        UIMgr.instance.PlaySound("sound/wood_fly", "Voice_Sound2");
    }

    /// <summary>Flies to the target in a high arc.</summary>
    public void SplineFlyTo(SceneObject target, StdCallbackFunc? cb, Vector3 forwardTo)
    {
        FlyTo(target, cb);
        (this.forwardTo, m_state) = (forwardTo, enFlyState.Flying1);
        midPoint = (Transform.Position + target.GetPosition()) / 2 + Vector3.UnitY * height;
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_state == enFlyState.NoInit && Time.Now > m_time)
            m_state = enFlyState.Idle;
        if (m_state is not (enFlyState.Flying1 or enFlyState.Flying2))
            return;
        if (m_target == null)
        {
            Destroy(Object);
            return;
        }
        if (m_state == enFlyState.Flying1 && Approach(midPoint))
            m_state = enFlyState.Flying2;
        if (m_state != enFlyState.Flying2 || !Approach(m_target.GetPosition()))
            return;
        m_state = enFlyState.Reach;
        m_cb?.Invoke();
        Destroy(Object);
    }

    /// <summary>Moves the piece towards a point. Returns whether the piece has reached the point.</summary>
    private bool Approach(Vector3 point)
    {
        var offset = point - Transform.Position;
        Transform.Position += MathUtils.Direction(offset) * Math.Min(offset.Length(), flySpeed * Time.Delta);
        if (Vector3.Lerp(Transform.Right, forwardTo, Math.Min(1, Time.Delta * TurnRate)) is var right
            && right != Vector3.Zero)
            Transform.Right = right;
        return Vector3.Distance(Transform.Position, point) < ArrivalDistance;
    }
}
