namespace Movra.Game;

/// <summary>The camera of battles. It keeps all who fight in view; in the city it stays above the hero.</summary>
public sealed class CameraFollowFormationState(string name, CameraController controller) : CameraFollowState(name, controller)
{
    /// <summary>Room beside the outermost units, for their bodies and weapons.</summary>
    private const float Margin = 0.9f;

    private const float BossMargin = 0.8f;

    private static readonly Vector3 s_aboveHero = new(0, 20, -8);

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (GetCameraTarget() is { } hero && cfg.GetBool("reset", true))
            Place(hero.GetPosition() + s_aboveHero, hero.GetPosition());
    }

    public override SceneObject? GetCameraTarget() => InputMgr.instance.m_mainHero is { IsDestroyed: false } hero ? hero : null;

    public void TransformYaw(float angle) => m_to.yaw.val += angle;

    protected override void UpdateCameraTransform()
    {
        if (GetCameraTarget() is not { } hero)
        {
            FrameFight();
            return;
        }
        var (at, step) = (hero.GetPosition(), m_followSpeed * Time.Delta);
        View.m_lookat_pos = Vectors.MoveToward(View.m_lookat_pos ?? at, at, step);
        Place(Vectors.MoveToward(m_camTransform.Position, at + s_aboveHero, step), View.m_lookat_pos.Value);
    }

    private static void Include(FormationController? team, Quaternion toView, ref Vector3 min, ref Vector3 max)
    {
        if (team == null)
            return;
        foreach (var unit in team.GetHeros())
        {
            if (unit == null)
                continue;
            var at = Vector3.Transform(unit.GetPosition() with { Y = 0 }, toView);
            var bulk = Vector3.UnitX * (unit.GetPropController()!.GetString("monster_type") == "boss" ? BossMargin : 0);
            (min, max) = (Vector3.Min(min, at - bulk), Vector3.Max(max, at + bulk));
        }
    }

    private void FrameFight()
    {
        var battle = GlobalManager.instance.currentBattleState;
        var facing = Rotations.Look(-GlobalManager.instance.GetRightDirection(), Vector3.UnitY) * Rotations.FromEuler(0, View.m_cur.yaw, 0);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        Include(battle?.aPlayerFormation, Quaternion.Inverse(facing), ref min, ref max);
        Include(battle?.bPlayerFormation, Quaternion.Inverse(facing), ref min, ref max);
        if (min.X > max.X || m_to.distance == 0)
            return;
        var camera = m_camCtrl.Object.GetComponent<Camera>()!;
        var needed = ((max.X - min.X) / 2 + Margin) / (MathF.Tan(camera.FieldOfView / 2 * Rotations.ToRadians) * camera.Aspect);
        // Those at the front of the picture stand nearer, where it is narrower.
        Glide(Math.Max(m_to.distance, needed + (max.Z - min.Z) / 6), m_to.pitchSpeed, m_to.yawSpeed, m_to.seeSpeed);
        var middle = GridManagerBase.OnGround(Vector3.Transform((min + max) / 2, facing));
        PlaceAside(Follow(middle + m_to.Offset, m_to.followSpeed), View.m_cur.distance);
    }
}
