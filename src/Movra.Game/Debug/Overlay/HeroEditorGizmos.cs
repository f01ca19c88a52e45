namespace Movra.Game;

/// <summary>Draws the area, positions and targets of a hero's skill.</summary>
public sealed class HeroEditorGizmos : GizmoDrawer
{
    private static readonly Vector3 m_size = new(0.1f, 1, 6);

    public static SceneObject? selectHero { get; private set; }

    public static JsonTree? selectSkillProp { get; private set; }

    public static SkillFindTargetsResult findTargetResult { get; private set; }

    public static List<SceneObject> targets { get; private set; } = [];

    public static List<Vector3> spots { get; private set; } = [];

    /// <summary>Finds what a skill would hit if it were used now, and draws the result.</summary>
    public static void Select(SceneObject hero, JsonTree skill)
    {
        var aim = GlobalManager.instance.FindRefSceneObject(hero) ?? hero;
        findTargetResult =
            XSkillExecuteState.FindTarget(hero, aim.GetPosition(), skill, out var found, out var foundSpots);
        selectHero = hero;
        selectSkillProp = skill;
        targets = found;
        spots = foundSpots;
        GlobalManager.sceneRoot.CheckAddComponent<HeroEditorGizmos>();
    }

    protected override void OnDrawGizmos()
    {
        if (selectHero == null || selectSkillProp is not { } skill)
            return;
        var range = skill.GetIntList("small_target_range") is { Count: > 0 } smallRange
            ? smallRange
            : skill.GetIntList("landmine_range");
        var living = targets.FindAll(static target => target != null && target.ActiveInHierarchy);
        if (XSkillExecuteState.IsSkillFindSpot(skill))
        {
            foreach (var (i, spot) in (spots.Count > 0
                ? spots
                : living.ConvertAll(static target => target.GetPosition())).Index())
            {
                DrawBox(spot, new Vector3(0.2f), "red");
                DrawArea(spot, range, i * 0.5f, "red");
            }
        }
        living.ForEach(target => DrawSphere(target.GetPosition(), 1, "green"));
        if (findTargetResult.areaCenter != Vector3.Zero)
        {
            // Turns the markers by 90 degrees, because the borders of the area lie across the battlefield.
            var markerSize = new Vector3(m_size.Z, m_size.Y, m_size.X);
            DrawBox(findTargetResult.areaFront, markerSize, "blue");
            DrawBox(findTargetResult.areaFar, markerSize, "blue");
            DrawBox(findTargetResult.areaCenter, new Vector3(0.1f), "blue");
        }
        if ((TARGET_TYPE)skill.GetInt("target_type") == TARGET_TYPE.SPOT_FRONT)
            DrawArea(selectHero.GetPosition(), range, 0, "green");
    }

    private void DrawArea(Vector3 center, List<int> range, float extraHeight, string color)
    {
        if (range is [var radius])
            DrawSphere(center, radius, color);
        if (range is not [var width, var length])
            return;
        var grid = GridManager.instance;
        grid.GetGridAreaRange(
            selectHero!.GetCombatController().camp, center, width, length, 0, out var x0, out var x1, out var z0,
            out var z1);
        var worldWidth = width * GridManagerBase.GRID_SIZE_X;
        DrawBox(
            (grid.GetGridCenter(x0, z0) + grid.GetGridCenter(x1, z1)) / 2,
            new Vector3(worldWidth, worldWidth + extraHeight, length * GridManagerBase.GRID_SIZE_Z), color);
    }
}
