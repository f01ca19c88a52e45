namespace Movra.Game;

/// <summary>
/// The camera of battles, which keeps all units in view. In the city, this camera stays above the hero.
/// </summary>
public sealed class CameraFollowFormationState(string name, CameraController controller)
    : CameraFollowState(name, controller)
{
    /// <summary>Space for the bodies and weapons of the outermost units.</summary>
    private const float Margin = 1.1f;

    private const float ExtraBossMargin = 1.3f;

    private static readonly Vector3 s_aboveHero = new(0, 20, -8);

    /// <summary>
    /// The units' positions relative to the camera's direction: X is sideways and Z is forward. Y isn't a height but
    /// the space that the unit needs on each side.
    /// </summary>
    private readonly List<Vector3> m_unitPositions = [];

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (GetCameraTarget() is { } hero && cfg.GetBool("reset", true))
            PlaceCamera(hero.GetPosition() + s_aboveHero, hero.GetPosition());
    }

    public override SceneObject? GetCameraTarget() =>
        InputMgr.instance.m_mainHero is { IsDestroyed: false } hero ? hero : null;

    /// <summary>Turns the camera, and also the range in which the player can turn it by dragging.</summary>
    public void TransformYaw(float angle)
    {
        m_to.yaw.val += angle;
        m_to.yaw.minVal += angle;
        m_to.yaw.maxVal += angle;
    }

    protected override void UpdateCameraTransform()
    {
        if (GetCameraTarget() is not { } hero)
        {
            FitUnitsIntoView();
            return;
        }
        var heroPosition = hero.GetPosition();
        var maxMove = m_followSpeed * Time.Delta;
        View.m_lookat_pos = Vectors.MoveToward(View.m_lookat_pos ?? heroPosition, heroPosition, maxMove);
        PlaceCamera(Vectors.MoveToward(m_camTransform.Position, heroPosition + s_aboveHero, maxMove),
            View.m_lookat_pos.Value);
    }

    private void AddUnitPositions(FormationController? team, Quaternion toView)
    {
        if (team == null)
            return;
        foreach (var unit in team.GetHeros())
            if (unit != null)
                m_unitPositions.Add(Vector3.Transform(unit.GetPosition(), toView) with
                {
                    Y = Margin + (unit.GetPropController().GetString("monster_type") == "boss" ? ExtraBossMargin : 0),
                });
    }

    private void FitUnitsIntoView()
    {
        var battle = GlobalManager.instance.currentBattleState;
        var facing = Rotations.LookRotation(-GlobalManager.instance.GetRightDirection(), Vector3.UnitY)
            * Rotations.FromEuler(0, View.m_cur.yaw, 0);
        m_unitPositions.Clear();
        AddUnitPositions(battle?.aPlayerFormation, Quaternion.Inverse(facing));
        AddUnitPositions(battle?.bPlayerFormation, Quaternion.Inverse(facing));
        if (m_unitPositions.Count == 0 || m_to.distance == 0)
            return;
        var (min, max) = (m_unitPositions[0], m_unitPositions[0]);
        foreach (var unit in m_unitPositions)
            (min, max) = (Vector3.Min(min, unit), Vector3.Max(max, unit));
        var middle = ((min + max) / 2) with { Y = 0 };
        var camera = m_camCtrl.Object.Need<Camera>();
        var width = MathF.Tan(camera.FieldOfView / 2 * Rotations.RadiansPerDegree) * camera.Aspect;
        var slope = MathF.Sin(View.m_cur.see * Rotations.RadiansPerDegree);
        var distance = m_to.distance.val;
        // Increases the distance until every unit fits into the view. Units at the front need more distance, because
        // the view is narrower near the camera.
        foreach (var unit in m_unitPositions)
            distance = Math.Max(distance,
                (Math.Abs(unit.X - middle.X) + unit.Y) / width - (unit.Z - middle.Z) * slope);
        MoveTowardPose(distance, m_to.pitchSpeed, m_to.yawSpeed, m_to.seeSpeed);
        var center = GridManagerBase.SnapToGround(Vector3.Transform(middle, facing));
        PlaceCameraFromSide(MoveLookAtPoint(center + m_to.Offset, m_to.followSpeed), View.m_cur.distance);
    }
}
