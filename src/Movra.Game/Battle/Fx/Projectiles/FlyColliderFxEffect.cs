/*
 * Runs two motions side by side: the holder moves toward the end point, while a separate check
 * point steps along the path to find units. OnInit fixes the path, the timing and the stride;
 * OnRenderFrameUpdate makes the checks that are due and calls Finish when the flight time is over.
 * Callbacks can end the effect, so the uid is saved before them and tested with IsAlive
 * afterwards.
 */
namespace Movra.Game;

/// <summary>
/// A piercing projectile. It flies straight to a point and reports each unit on its path once, whether friend or enemy.
/// </summary>
public sealed class FlyColliderFxEffect : FxEffect
{
    private readonly HashSet<SceneObject> m_reportedUnits = [];
    private float m_speed;
    private float m_width;
    private float m_launchTime;
    private float m_flyEndTime;
    private Vector3 m_lockedPos;
    private Vector3 m_checkPoint;
    private Vector3 m_checkStride;
    /// <summary>
    /// Counted in seconds from m_launchTime, not an absolute time.
    /// </summary>
    private float m_nextCheckTime;
    private float m_checkTimeInterval;

    public override void Dispose()
    {
        m_reportedUnits.Clear();
        base.Dispose();
    }

    protected override void OnInit()
    {
        if (m_prop.GetSceneObject("src_object") is var source && source != null)
        {
            Object.SetPosition(source.GetAnimationController()
                .DeterministicPosition(FindBone(source, BoneName("src_bone"))!));
            // The checks start at the unit's own position, not at the bone where the holder
            // starts.
            m_checkPoint = source.GetPosition();
        }
        else
        {
            Object.SetPosition(m_checkPoint = AtFlightHeight(GetPoint("src_pos")));
        }

        LoadVisual();
        // Extends the path to "length" if the target is nearer, so that the projectile also hits the units behind the
        // target.
        var path = (GetPoint("tgt_pos") - m_checkPoint) with { Y = 0 };
        // With "length" 10 and a target 6 away, the end point moves 4 further; with a target 12
        // away, Max gives 0 and the end point stays at the target.
        m_lockedPos = AtFlightHeight(
            GetPoint("tgt_pos") + MathUtils.Direction(path) * Math.Max(0, m_prop.GetFloat("length") - path.Length()));
        Object.LookAt(m_lockedPos);
        (m_speed, m_width) = (m_prop.GetFloat("speed", FlyFxEffect.DefaultSpeed), m_prop.GetFloat("width", 1));
        if (m_speed <= 0 || m_width <= 0)
            throw new ArgumentException($"the fx {fx_id} needs a \"speed\" and a \"width\" above 0");
        var length = Vector3.Distance(m_checkPoint, m_lockedPos);
        m_launchTime = GetTime() + m_prop.GetFloat("fly_delay");
        m_flyEndTime = m_launchTime + length / m_speed;
        m_nextCheckTime = 0;
        // Divides the flight time evenly, so that the last check falls at its end: length 10,
        // speed 5 and width 3 give 2 s / 4 = 0.5 s.
        m_checkTimeInterval = length / m_speed / Math.Max(1, MathF.Ceiling(length / m_width));
        m_checkStride = length > 0 ? (m_lockedPos - m_checkPoint) / length * m_width : default;
    }

    protected override void OnRenderFrameUpdate()
    {
        var now = GetTime();
        var fxUid = uid;
        if (State != STATE.INITED || now < m_launchTime)
            return;
        Object.SetPosition(Vectors.MoveToward(Object.GetPosition(), m_lockedPos, m_speed * DeltaSeconds));
        Object.LookAt(m_lockedPos);
        // Checks every point passed since the last frame, so that a fast projectile doesn't skip a unit.
        while (now >= m_launchTime + m_nextCheckTime && m_launchTime + m_nextCheckTime <= m_flyEndTime + 0.001f)
        {
            // Add comes before the test for death, so a unit found dead also counts as reported.
            foreach (var unit in GlobalManager.instance.currentBattleState!.OverlapSphere(m_checkPoint, m_width))
                if (IsAlive(fxUid) && m_reportedUnits.Add(unit!) && !unit.IsNullOrDead())
                    InvokeCallback(m_hit_call_back, "on_hit", "userdata", m_userdata, "pos", Object.GetPosition(),
                        "target", unit);
            if (!IsAlive(fxUid))
                return;
            m_checkPoint += m_checkStride;
            // A path of length 0 has an interval of 0; adding 1 instead moves the next check past
            // the end and stops the loop.
            m_nextCheckTime += m_checkTimeInterval > 0 ? m_checkTimeInterval : 1;
        }

        if (now >= m_flyEndTime)
            Finish();
    }

    protected override void Finish()
    {
        var fxUid = uid;
        InvokeCallback(m_over_call_back, "on_over", "userdata", m_userdata, "pos", Object.GetPosition());
        if (!IsAlive(fxUid))
            return;
        if (m_prop.GetString("hit_fx") is { Length: > 0 } hitFx)
            FxHelper.CreateSceneFx(hitFx, Object.GetPosition(), m_sender);
        OnPlayOver();
    }

    /// <summary>
    /// Replaces Y with the terrain's height plus "height"; a "height" of 0 or less leaves the point
    /// as it is.
    /// </summary>
    private Vector3 AtFlightHeight(Vector3 point) =>
        m_prop.GetFloat("height") is > 0 and var height
            ? point with { Y = height + GlobalManager.GetHeight(point.X, point.Z) }
            : point;
}
