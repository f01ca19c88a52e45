namespace Movra.Game;

/// <summary>Moves the camera in front of a winner in slow motion, then calls "on_complete".</summary>
public sealed class CameraCloseupState(string name, CameraController controller) : CameraState(name, controller)
{
    private const float m_speed = 1.3f;
    private const float SlowMotion = 0.7f;

    /// <summary>
    /// The minimum field of view in degrees. It is wider than in the fight, because the camera is so close that it
    /// would otherwise show only one face.
    /// </summary>
    private const float MinFieldOfView = 62;

    private const float MaxFieldOfView = 74;

    /// <summary>Added to the camera's height, so that the units behind the winner stay visible.</summary>
    private const float ExtraHeight = 1.8f;

    private Vector3 m_cam_target_pos;
    private Vector3 m_cam_target_lookat_pos;
    private Vector3 m_cam_rotate_origin;
    private bool m_triggered;
    private float m_targetFieldOfView;
    private float m_battleFieldOfView;
    private float m_battleNearPlane;

    private Camera SceneCamera => m_camCtrl.Object.Need<Camera>();

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var hero = cfg.GetSceneObject("target")!;
        var team = GlobalManager.instance.GetCurrentFormationController(hero)!;
        var animation = hero.GetAnimationController();
        var isAlone = team.GetCurLivingHeroCount() == 1;
        var distance = isAlone ? 5 : cfg.GetInt("front_x_distance") switch { 0 => 6, < 2 => 8, _ => 9 };
        var (offset, width) = MeasureLivingUnits(team, hero);
        m_cam_rotate_origin =
            hero.GetPosition() with { Z = (hero.GetPosition().Z + team.GetFormationMidZ()) / 2 } + offset;
        m_cam_target_pos = GetPositionInFrontOf(hero, distance);
        m_cam_target_pos.Y = Math.Min(1.8f, animation.attach_top.GetPosition().Y + 1) + (isAlone ? 0 : ExtraHeight);
        m_cam_target_lookat_pos = (animation.attach_hitpoint.GetPosition() + offset) with { Z = m_cam_rotate_origin.Z };
        if (GlobalManager.RaycastTerrain(new Ray(m_cam_target_pos - Vector3.UnitY / 2, -Vector3.UnitY), out _) == null)
            m_cam_target_pos.Y += 2;
        // Calculates as if the camera were 1.5 closer, because some units stand nearer to it than the winner.
        var halfView = MathF.Atan(width / 2 / SceneCamera.Aspect / (distance - 1.5f)) * Rotations.DegreesPerRadian;
        m_targetFieldOfView = Math.Clamp(2 * halfView, MinFieldOfView, MaxFieldOfView);
        (m_triggered, m_battleFieldOfView, m_battleNearPlane) = (false, SceneCamera.FieldOfView, SceneCamera.Near);
        Time.Scale *= SlowMotion;
    }

    public override bool CanTransferTo(string new_state, JsonTree ps) =>
        new_state != "Shake" || state_ps!.GetBool("can_transfer", true);

    public override void OnLateRenderFrameUpdate()
    {
        var position = m_camTransform.Position;
        var lerpFactor = LerpFactor(m_speed);
        var newOffset = Vectors.Slerp(
            (position - m_cam_rotate_origin) with { Y = 0 }, (m_cam_target_pos - m_cam_rotate_origin) with { Y = 0 },
            lerpFactor);
        PlaceCamera(
            (m_cam_rotate_origin + newOffset) with { Y = float.Lerp(position.Y, m_cam_target_pos.Y, lerpFactor) },
            m_cam_target_lookat_pos);
        SceneCamera.FieldOfView = float.Lerp(SceneCamera.FieldOfView, m_targetFieldOfView, lerpFactor);
        ClipNearScenery();
        if (Vector3.DistanceSquared(m_camTransform.Position, m_cam_target_pos) < 0.5f)
            CompleteOnce();
    }

    public override void End()
    {
        CompleteOnce();
        (SceneCamera.FieldOfView, SceneCamera.Near) = (m_battleFieldOfView, m_battleNearPlane);
        base.End();
    }

    /// <summary>
    /// Returns a position in front of the winner for the camera. There is only scenery behind the enemies' spawn point,
    /// so the camera doesn't go past that point but moves to the side instead.
    /// </summary>
    private Vector3 GetPositionInFrontOf(SceneObject hero, float distance)
    {
        var (forward, right) =
            (GridManager.instance.GetForwardDirection(hero), GridManager.instance.GetRightDirection());
        var enemySpawnPoint = GlobalManager.instance.FindObject(
            hero.IsMainPlayerHero() ? BattleState.OPP_SPAWN_POINT : BattleState.MP_SPAWN_POINT);
        var distanceAhead = enemySpawnPoint == null
            ? distance
            : Math.Clamp(Vector3.Dot(enemySpawnPoint.GetPosition() - m_cam_rotate_origin, forward), 0, distance);
        var side = MathF.Sign(Vector3.Dot(m_camTransform.Position - m_cam_rotate_origin, right));
        return m_cam_rotate_origin + forward * distanceAhead + right * (
            side * MathF.Sqrt(distance * distance - distanceAhead * distanceAhead));
    }

    /// <summary>
    /// Returns the offset from the winner to the middle of the living units, and the width that these units take up.
    /// </summary>
    private static (Vector3 Aside, float Width) MeasureLivingUnits(FormationController team, SceneObject hero)
    {
        const float Margin = 1;
        var right = GridManager.instance.GetRightDirection();
        var offsets = team.Where(static unit => !unit.IsDead())
            .Select(unit => Vector3.Dot(unit.GetPosition() - hero.GetPosition(), right)).ToList();
        return offsets.Count == 0
            ? default
            : (right * ((offsets.Min() + offsets.Max()) / 2), offsets.Max() - offsets.Min() + 2 * Margin);
    }

    /// <summary>
    /// Moves the near clipping plane to just before the nearest visible ground, because trees close to the camera would
    /// hide everything else.
    /// </summary>
    private void ClipNearScenery()
    {
        var bottomRay = SceneCamera.ViewportPointToRay(new Vector2(0.5f, 0));
        if (bottomRay.Direction.Y >= 0)
            return;
        var ground = bottomRay.Origin - bottomRay.Direction * (bottomRay.Origin.Y / bottomRay.Direction.Y);
        SceneCamera.Near =
            Math.Max(m_battleNearPlane, 0.9f * Vector3.Dot(ground - m_camTransform.Position, m_camTransform.Forward));
    }

    private void CompleteOnce()
    {
        if (m_triggered)
            return;
        m_triggered = true;
        Time.Scale /= SlowMotion;
        state_ps!.GetEventCallback("on_complete")?.Invoke(XEvent.Empty);
    }
}
