namespace Movra.Game;

/// <summary>Swings round to the front of a winner in slow motion, and calls "on_complete" there.</summary>
public sealed class CameraCloseupState(string name, CameraController controller) : CameraState(name, controller)
{
    private const float m_speed = 1.3f;
    private const float SlowMotion = 0.7f;

    /// <summary>From so near, the narrow lens of the fight would show no more than one face.</summary>
    private const float FieldOfView = 62;

    private const float MaxFieldOfView = 74;

    /// <summary>Shows those who stand behind the winner in front.</summary>
    private const float RiseOverFront = 1.8f;

    private Vector3 m_cam_target_pos;
    private Vector3 m_cam_target_lookat_pos;
    private Vector3 m_cam_rotate_origin;
    private bool m_triggered;
    private float m_view;
    private float m_fightView;
    private float m_fightNear;

    private Camera Lens => m_camCtrl.Object.Need<Camera>();

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var hero = cfg.GetSceneObject("target")!;
        var team = GlobalManager.instance.GetCurrentFormationController(hero)!;
        var body = hero.GetAnimationController();
        var isAlone = team.GetCurLivingHeroCount() == 1;
        var distance = isAlone ? 5 : cfg.GetInt("front_x_distance") switch { 0 => 6, < 2 => 8, _ => 9 };
        var (aside, width) = Living(team, hero);
        m_cam_rotate_origin =
            hero.GetPosition() with { Z = (hero.GetPosition().Z + team.GetFormationMidZ()) / 2 } + aside;
        m_cam_target_pos = InFrontOf(hero, distance);
        m_cam_target_pos.Y = Math.Min(1.8f, body.attach_top.GetPosition().Y + 1) + (isAlone ? 0 : RiseOverFront);
        m_cam_target_lookat_pos = (body.attach_hitpoint.GetPosition() + aside) with { Z = m_cam_rotate_origin.Z };
        if (GlobalManager.RaycastTerrain(new Ray(m_cam_target_pos - Vector3.UnitY / 2, -Vector3.UnitY), out _) == null)
            m_cam_target_pos.Y += 2;
        // Those in front stand nearer to the camera.
        var halfView = MathF.Atan(width / 2 / Lens.Aspect / (distance - 1.5f)) * Rotations.ToDegrees;
        m_view = Math.Clamp(2 * halfView, FieldOfView, MaxFieldOfView);
        (m_triggered, m_fightView, m_fightNear) = (false, Lens.FieldOfView, Lens.Near);
        Time.Scale *= SlowMotion;
    }

    public override bool CanTransferTo(string new_state, JsonTree ps) =>
        new_state != "Shake" || state_ps!.GetBool("can_transfer", true);

    public override void OnLateRenderFrameUpdate()
    {
        var at = m_camTransform.Position;
        var share = LerpFactor(m_speed);
        var swung = Vectors.Slerp(
            (at - m_cam_rotate_origin) with { Y = 0 }, (m_cam_target_pos - m_cam_rotate_origin) with { Y = 0 }, share);
        Place((m_cam_rotate_origin + swung) with { Y = float.Lerp(at.Y, m_cam_target_pos.Y, share) },
            m_cam_target_lookat_pos);
        Lens.FieldOfView = float.Lerp(Lens.FieldOfView, m_view, share);
        LookPastScenery();
        if (Vector3.DistanceSquared(m_camTransform.Position, m_cam_target_pos) < 0.5f)
            Complete();
    }

    public override void End()
    {
        Complete();
        (Lens.FieldOfView, Lens.Near) = (m_fightView, m_fightNear);
        base.End();
    }

    /// <summary>
    /// Behind the place where the enemies came from stands only scenery: so far ahead it goes aside instead.
    /// </summary>
    private Vector3 InFrontOf(SceneObject hero, float distance)
    {
        var (forward, right) =
            (GridManager.instance.GetForwardDirection(hero), GridManager.instance.GetRightDirection());
        var end = GlobalManager.instance.FindObject(
            hero.IsMainPlayerHero() ? BattleState.OPP_SPAWN_POINT : BattleState.MP_SPAWN_POINT);
        var room = end == null
            ? distance
            : Math.Clamp(Vector3.Dot(end.GetPosition() - m_cam_rotate_origin, forward), 0, distance);
        var side = MathF.Sign(Vector3.Dot(m_camTransform.Position - m_cam_rotate_origin, right));
        return m_cam_rotate_origin + forward * room + right * (side * MathF.Sqrt(distance * distance - room * room));
    }

    /// <summary>
    /// The way from the winner to the middle of the living, and the width that they take side by side.
    /// </summary>
    private static (Vector3 Aside, float Width) Living(FormationController team, SceneObject hero)
    {
        const float Body = 1;
        var right = GridManager.instance.GetRightDirection();
        var places = team.Where(static unit => !unit.IsDead())
            .Select(unit => Vector3.Dot(unit.GetPosition() - hero.GetPosition(), right)).ToList();
        return places.Count == 0
            ? default
            : (right * ((places.Min() + places.Max()) / 2), places.Max() - places.Min() + 2 * Body);
    }

    /// <summary>
    /// Trees that the camera passes would fill the picture: what is nearer than all ground in view isn't drawn.
    /// </summary>
    private void LookPastScenery()
    {
        var lowest = Lens.ViewportPointToRay(new Vector2(0.5f, 0));
        if (lowest.Direction.Y >= 0)
            return;
        var ground = lowest.Origin - lowest.Direction * (lowest.Origin.Y / lowest.Direction.Y);
        Lens.Near = Math.Max(m_fightNear, 0.9f * Vector3.Dot(ground - m_camTransform.Position, m_camTransform.Forward));
    }

    private void Complete()
    {
        if (m_triggered)
            return;
        m_triggered = true;
        Time.Scale /= SlowMotion;
        state_ps!.GetEventCallback("on_complete")?.Invoke(XEvent.Empty);
    }
}
