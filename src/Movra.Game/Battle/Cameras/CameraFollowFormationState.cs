namespace Movra.Game;

/// <summary>The camera of battles, which keeps all units in view. In the city it stays above the hero.</summary>
public sealed class CameraFollowFormationState(string name, CameraController controller)
    : CameraFollowState(name, controller)
{
    /// <summary>Extra space beside the outermost units for their bodies and weapons.</summary>
    private const float Margin = 1.1f;

    private const float BossMargin = 1.3f;

    private static readonly Vector3 s_aboveHero = new(0, 20, -8);

    /// <summary>
    /// The units' positions relative to the camera's direction: X is sideways and Z is forward. Y isn't a height but
    /// the space that the unit needs at its sides.
    /// </summary>
    private readonly List<Vector3> m_unitPositions = [];

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (GetCameraTarget() is { } hero && cfg.GetBool("reset", true))
            Place(hero.GetPosition() + s_aboveHero, hero.GetPosition());
    }

    public override SceneObject? GetCameraTarget() =>
        InputMgr.instance.m_mainHero is { IsDestroyed: false } hero ? hero : null;

    public void TransformYaw(float angle) => m_to.yaw.val += angle;

    protected override void UpdateCameraTransform()
    {
        if (GetCameraTarget() is not { } hero)
        {
            FitUnitsIntoView();
            return;
        }
        var at = hero.GetPosition();
        var step = m_followSpeed * Time.Delta;
        View.m_lookat_pos = Vectors.MoveToward(View.m_lookat_pos ?? at, at, step);
        Place(Vectors.MoveToward(m_camTransform.Position, at + s_aboveHero, step), View.m_lookat_pos.Value);
    }

    private void AddUnits(FormationController? team, Quaternion toView)
    {
        if (team == null)
            return;
        foreach (var unit in team.GetHeros())
            if (unit != null)
                m_unitPositions.Add(Vector3.Transform(unit.GetPosition(), toView) with
                {
                    Y = Margin + (unit.GetPropController().GetString("monster_type") == "boss" ? BossMargin : 0),
                });
    }

    private void FitUnitsIntoView()
    {
        var battle = GlobalManager.instance.currentBattleState;
        var facing = Rotations.LookRotation(-GlobalManager.instance.GetRightDirection(), Vector3.UnitY)
            * Rotations.FromEuler(0, View.m_cur.yaw, 0);
        m_unitPositions.Clear();
        AddUnits(battle?.aPlayerFormation, Quaternion.Inverse(facing));
        AddUnits(battle?.bPlayerFormation, Quaternion.Inverse(facing));
        if (m_unitPositions.Count == 0 || m_to.distance == 0)
            return;
        var (min, max) = (m_unitPositions[0], m_unitPositions[0]);
        foreach (var place in m_unitPositions)
            (min, max) = (Vector3.Min(min, place), Vector3.Max(max, place));
        var middle = ((min + max) / 2) with { Y = 0 };
        var camera = m_camCtrl.Object.Need<Camera>();
        var width = MathF.Tan(camera.FieldOfView / 2 * Rotations.ToRadians) * camera.Aspect;
        var slope = MathF.Sin(View.m_cur.see * Rotations.ToRadians);
        var distance = m_to.distance.val;
        // Increases the distance until every unit fits into the view. Units at the front need more distance, because
        // the view is narrower near the camera.
        foreach (var place in m_unitPositions)
            distance = Math.Max(distance,
                (Math.Abs(place.X - middle.X) + place.Y) / width - (place.Z - middle.Z) * slope);
        Glide(distance, m_to.pitchSpeed, m_to.yawSpeed, m_to.seeSpeed);
        var center = GridManagerBase.OnGround(Vector3.Transform(middle, facing));
        PlaceFromSide(Follow(center + m_to.Offset, m_to.followSpeed), View.m_cur.distance);
    }
}
