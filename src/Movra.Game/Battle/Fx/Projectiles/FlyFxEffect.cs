/*
 * Moves a holder object to a unit or a point, and on through a list of targets if there is one.
 * OnInit places the holder, chooses the mode and calculates flyEndTime; OnRenderFrameUpdate waits
 * for the launch, tests for a hit and otherwise moves the holder. OnHit either locks on to the
 * next target, which sets a new flyEndTime, or calls FlyEnd. Callbacks can end the effect, so both
 * methods save the uid first and stop if it is no longer alive.
 */
namespace Movra.Game;

/// <summary>
/// A projectile. It hits at the time calculated when it was aimed, or earlier if it touches a unit of another side. The
/// battle rules use the position of the holder object. Animations and visual randomness only move the visible object,
/// so they don't affect the battle.
/// </summary>
public class FlyFxEffect : FxEffect
{
    public const float DefaultSpeed = 8;

    private const float TouchRadius = 0.2f;

    private static readonly int s_layerMask = Layers.GetMask("XObject", "Fence", "Tower");

    protected FLY_STATE m_flyState;
    protected MODE m_mode;
    protected SceneObject? m_srcBone;
    protected SceneObject? m_lockedBone;
    /// <summary>
    /// The goal in the two LOCK_POS modes; LINE_LOCK_TARGET follows m_lockedBone instead.
    /// </summary>
    protected Vector3 m_lockedPos;

    private SceneObject? m_source;
    private SceneObject? m_lockedTarget;
    /// <summary>
    /// Left out of the touch test, so that a projectile flying on doesn't hit the same unit again.
    /// Once set, it also turns off the muzzle offset.
    /// </summary>
    private SceneObject? m_lastHitUnit;
    private IReadOnlyList<SceneObject?>? m_targets;
    private int m_targetIndex;
    private string m_srcCamp = "";
    private float m_speed;
    private float m_launchTime;
    private float m_fireAngle;
    private bool m_isFollowBoneWhenDelay;
    private float flyEndTime;
    /// <summary>
    /// The last known position of the target unit, not of its bone. The next leg is measured from
    /// here if the target is gone when the projectile hits.
    /// </summary>
    private Vector3 flyTargetPos;
    private Tween? m_arcTween;
    private Wobble m_wobble;
    private Vector3 m_muzzleOffset;

    public enum FLY_STATE
    {
        FLY = 0,
        END = 1,
    }

    /// <summary>
    /// An angle other than 0 selects SPLINE_LOCK_POS; otherwise a unit gives LINE_LOCK_TARGET and a
    /// point gives LINE_LOCK_POS.
    /// </summary>
    public enum MODE
    {
        LINE_LOCK_POS = 0,
        LINE_LOCK_TARGET = 1,
        SPLINE_LOCK_POS = 2,
    }

    public enum RandomMoveCoordinates
    {
        XY = 0,
        XZ = 1,
        YZ = 2,
        XYZ = 3,
    }

    public override void Dispose()
    {
        StopArc();
        m_targets = null;
        m_source = null;
        m_srcBone = null;
        m_lockedTarget = null;
        m_lockedBone = null;
        m_lastHitUnit = null;
        base.Dispose();
    }

    public override void Pause()
    {
        base.Pause();
        m_arcTween?.IsPaused = true;
    }

    public override void Resume()
    {
        base.Resume();
        m_arcTween?.IsPaused = false;
    }

    protected override void OnInit()
    {
        m_flyState = FLY_STATE.FLY;
        // AdvanceToNextTarget increments the index before reading, so -1 makes it start at the
        // first entry.
        m_targetIndex = -1;
        m_lockedPos = default;
        m_muzzleOffset = default;
        m_srcCamp = m_prop.GetString("src_camp");
        // Uses the sender's side by default. Without a side, the projectile would hit the sender at once.
        if (m_srcCamp.Length == 0 && m_sender != null && m_sender.FindPropController() != null)
            m_srcCamp = SceneObjectEx.GetCamp(m_sender);
        m_wobble = HasGraphics ? new Wobble(m_prop, GetTime()) : default;
        PlaceAtSource();
        LoadVisual();

        var delay = m_prop.GetFloat("fly_delay");
        (m_fireAngle, m_speed, m_launchTime) =
            (m_prop.GetFloat("angle"), m_prop.GetFloat("speed", DefaultSpeed), GetTime() + delay);
        // The flight time is a distance divided by this speed, so it must be above 0.
        if (m_speed <= 0)
            throw new ArgumentException($"the fx {fx_id} has no \"speed\"");
        m_isFollowBoneWhenDelay = m_source != null && m_prop.GetInt("is_follow_bone_when_delay") == 1;
        m_targets = m_prop.GetObject("targets") as IReadOnlyList<SceneObject?>;
        var from = (m_source != null ? m_source : Object).GetPosition();
        // A "targets" list, even an empty one, takes precedence over "target_object". If none of
        // its units is trackable, the projectile flies to "tgt_pos".
        var target = m_targets is null ? m_prop.GetSceneObject("target_object") : AdvanceToNextTarget();
        if (!IsGone(target))
        {
            LockOn(target!, from, delay);
        }
        else
        {
            Aim(from, m_lockedPos = GetPoint("tgt_pos"), delay);
            m_mode = m_fireAngle != 0 ? MODE.SPLINE_LOCK_POS : MODE.LINE_LOCK_POS;
        }

        Object.LookAt(GetTargetPosition());
        PlaceVisual();
    }

    protected override void Finish() => FlyEnd();

    /// <summary>
    /// Does nothing, because a projectile ends when it has hit and not after <see cref="FxEffect.keep_time"/>.
    /// </summary>
    protected override void OnLogicFrameUpdate()
    {
    }

    protected override void OnRenderFrameUpdate()
    {
        if (State != STATE.INITED)
            return;
        if (GetTime() < m_launchTime)
        {
            if (m_isFollowBoneWhenDelay && !IsGone(m_source))
                FollowSource();
            return;
        }

        if (m_flyState == FLY_STATE.END || HitIfArrived())
            return;
        // The tween moves the holder by itself, so it is started only once per arc. If a locked
        // target dies, the holder stops where it is until flyEndTime brings the hit.
        if (m_mode == MODE.SPLINE_LOCK_POS)
            m_arcTween ??= StartArc();
        else if (m_mode == MODE.LINE_LOCK_POS || !m_lockedTarget.IsNullOrDead())
            MoveTo(GetTargetPosition());
        PlaceVisual();
    }

    protected virtual void OnHit()
    {
        var fxUid = uid;
        StopArc();
        // A failure in the visible effects is only logged, so that the hit callback below still
        // runs.
        try
        {
            CreateHitEffects();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }

        var target = m_lastHitUnit = IsGone(m_lockedTarget) ? null : m_lockedTarget;
        var pos = m_mode != MODE.LINE_LOCK_TARGET ? m_lockedPos : (target != null ? target : Object).GetPosition();
        InvokeCallback(m_hit_call_back, "on_hit", "userdata", m_userdata, "target", target, "pos", pos);
        if (!IsAlive(fxUid))
            return;
        // The next leg has no delay and m_launchTime stays in the past, so the projectile flies on
        // at once.
        if (AdvanceToNextTarget() is { } next)
            LockOn(next, target != null ? target.GetPosition() : flyTargetPos, 0);
        else
            FlyEnd();
    }

    protected void FlyEnd()
    {
        // OnHit and Finish both lead here; this test keeps "on_over" from being reported twice.
        if (m_flyState == FLY_STATE.END)
            return;
        var fxUid = uid;
        m_flyState = FLY_STATE.END;
        InvokeCallback(m_over_call_back, "on_over", "userdata", m_userdata, "pos", m_lockedPos);
        if (!IsAlive(fxUid))
            return;
        // During this delay the effect still exists, but the END state stops its movement and its
        // hit tests.
        if (m_prop.GetFloat("hit_delay_hidden_time") is > 0 and var delay)
            DelayCall(delay, _ => OnPlayOver());
        else
            OnPlayOver();
    }

    private void PlaceAtSource()
    {
        m_source = m_prop.GetSceneObject("src_object");
        if (IsGone(m_source))
        {
            m_source = null;
            Object.SetPosition(GetPoint("src_pos"));
            return;
        }

        var bone = BoneName("src_bone");
        // Two numbers in "src_bone_random" form a range; a number drawn from it is appended to the
        // bone's name.
        if (m_prop.GetIntList("src_bone_random") is [var min, var max])
            bone += GlobalManager.xRandom.GetRangedInt(min, max).ToString(CultureInfo.InvariantCulture);
        m_srcBone = FindBone(m_source!, bone);
        FollowSource();
    }

    private void FollowSource()
    {
        var model = m_source!.GetAnimationController();
        // With a random bone the holder starts at the model's attach_hitpoint, so the draw changes
        // only m_muzzleOffset and therefore only what is seen.
        var stablePosition = model.DeterministicPosition(
            m_prop.GetIntList("src_bone_random").Count == 2 ? model.attach_hitpoint : m_srcBone!);
        Object.SetPosition(stablePosition);
        m_muzzleOffset = m_srcBone!.GetPosition() - stablePosition;
        PlaceVisual();
    }

    /// <summary>
    /// Places the visible object. It starts exactly at the bone and approaches the holder's position during the flight.
    /// </summary>
    private void PlaceVisual()
    {
        if (fxObject == null)
            return;
        // The share of the muzzle offset that is left: with a launch at 1 s and an end at 3 s, it
        // is 0.5 at 2 s and 0 from 3 s on.
        var remaining = GetTime() <= m_launchTime
            ? 1 : Math.Max(0, (flyEndTime - GetTime()) / (flyEndTime - m_launchTime));
        var wobble = m_mode == MODE.SPLINE_LOCK_POS ? default : m_wobble.OffsetAt(GetTime());
        fxObject.SetPosition(
            Object.GetPosition() + (m_lastHitUnit == null ? m_muzzleOffset * remaining : default) + wobble);
    }

    /// <summary>
    /// For a distance of 16, a speed of 8 and a delay of 0.5, the hit is due 2.5 s from now.
    /// </summary>
    private void Aim(Vector3 from, Vector3 to, float delay) =>
        (flyTargetPos, flyEndTime) = (to, GetTime() + Vector3.Distance(from, to) / m_speed + delay);

    private void LockOn(SceneObject target, Vector3 from, float delay)
    {
        Aim(from, target.GetPosition(), delay);
        (m_lockedTarget, m_lockedBone, m_mode) =
            (target, FindBone(target, BoneName("tgt_bone")), MODE.LINE_LOCK_TARGET);
        // GetTargetPosition reads the bone only in LINE_LOCK_TARGET mode, so that mode is set
        // first and replaced once the position is stored. An arc therefore doesn't follow a target
        // that moves.
        if (m_fireAngle != 0)
            (m_lockedPos, m_mode) = (GetTargetPosition(), MODE.SPLINE_LOCK_POS);
    }

    private Vector3 GetTargetPosition() =>
        m_mode == MODE.LINE_LOCK_TARGET
            ? m_lockedTarget!.GetAnimationController().DeterministicPosition(m_lockedBone!)
            : m_lockedPos;

    private SceneObject? AdvanceToNextTarget()
    {
        // Skips units that can't be tracked. Returns null at the end of the list or if there is no
        // list.
        while (m_targets != null && ++m_targetIndex < m_targets.Count)
            if (m_targets[m_targetIndex].IsTrackable())
                return m_targets[m_targetIndex];
        return null;
    }

    private bool HitIfArrived()
    {
        // A touched unit replaces the locked target, so the callback and the hit effects refer to
        // the unit actually hit.
        if (FindTouchedUnit() is { } unit)
            (m_lockedTarget, m_lockedPos) = (unit, unit.GetPosition());
        else if (GetTime() < flyEndTime)
        {
            // Updates only the position. flyEndTime stays, so MoveTo changes its pace if the
            // target moves.
            if (m_mode == MODE.LINE_LOCK_TARGET && !IsGone(m_lockedTarget))
                flyTargetPos = m_lockedTarget!.GetPosition();
            return false;
        }

        OnHit();
        return true;
    }

    /// <summary>
    /// Returns a unit of another side that the projectile touches. Ignores the unit that it has just hit.
    /// </summary>
    private SceneObject? FindTouchedUnit()
    {
        // Passes through units without a combat controller and units of m_srcCamp.
        foreach (var collider in PhysicsWorld.Current.OverlapSphere(Object.GetPosition(), TouchRadius, s_layerMask))
            if (collider.Object is var unit && unit != m_lastHitUnit && unit.FindCombatController() is { } other
                && other.camp != m_srcCamp)
                return unit;
        return null;
    }

    private void MoveTo(Vector3 goal)
    {
        var position = Object.GetPosition();
        Object.LookAt(goal);
        // Spreads the remaining distance over the remaining time: with 6 units and 0.5 s left, a
        // frame of 0.1 s moves 1.2 units. The divisor is above 0 because HitIfArrived has already
        // handled the frames from flyEndTime on.
        Object.SetPosition(
            Vectors.MoveToward(
                position, goal, Vector3.Distance(position, goal) / (flyEndTime - GetTime()) * DeltaSeconds));
    }

    private Tween StartArc()
    {
        // The arc takes exactly the time left until flyEndTime, so the tween and the hit end
        // together.
        var from = Object.GetPosition();
        return BattleMotion.MoveAlong(
            Object, uid, [from, BattleMotion.Apex(from, m_lockedPos, m_fireAngle), m_lockedPos], flyEndTime - GetTime(),
            turnToPath: true);
    }

    private void StopArc()
    {
        m_arcTween?.Stop();
        // Null lets the next leg start its own arc.
        m_arcTween = null;
    }

    private void CreateHitEffects()
    {
        // Shows the hit effect of a falling projectile on the ground, even if the projectile touched a unit first.
        var (position, target) = FxHelper.IsFallFx(FxHelper.TypeOf(fx_id))
            ? (flyTargetPos, null)
            : (Object.GetPosition(), IsGone(m_lockedTarget) ? null : m_lockedTarget);
        // Only a projectile without a target list is attached, because with a list the holder may
        // have to fly on.
        if (m_prop.GetBool("is_attach_after_hit") && m_mode == MODE.LINE_LOCK_TARGET && !IsGone(m_lockedBone)
            && m_targets is null)
            SceneObjectEx.SetParent(Object, m_lockedBone);
        if (m_prop.GetString("hit_fx") is { Length: > 0 } hitFx)
            ObjectBuilder.CreateFxEffect(
                JsonTree.Create("sender", m_sender, "src_pos", position, "fx_id", hitFx, "src_object", target,
                    "src_bone", BoneName("tgt_bone")));
        if (m_prop.GetBool("is_create_corpse"))
            GlobalManager.instance.currentBattleState!.CreateCorpse(
                GridManager.instance.ToWorldCoord(GridManager.instance.FindEmptyGridNearby2(Object, false, true)));
    }
}
