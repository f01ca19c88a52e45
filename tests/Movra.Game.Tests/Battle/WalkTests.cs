/*
 * Moves units and simple walkers across an open field without any fight. The hero tests use
 * CreateUnit and BehaviorController or the line-up code, while the patrol test builds bare objects
 * with one walking component each. They run for a limited time, often until a goal is reached, and
 * then check distances, rows or logged errors. A WalkArea has to exist before the tests that need
 * pathfinding give their first order.
 */
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Navigation;
using Movra.Engine.Physics;

namespace Movra.Game.Tests.Battle;

/// <summary>Tests movement outside of fights: pathfinding, formations, patrols and followers.</summary>
public sealed class WalkTests : UnitFieldTest
{
    [Fact]
    public void Pathfinding_leads_a_hero_around_a_wall_and_a_new_order_replaces_the_path()
    {
        new SceneObject("area").AddComponent<WalkArea>().Size = new Vector2(30, 30);
        // The wall spans x -2.7 to 5.3 and z 5.5 to 6.5, right across the straight line from the
        // hero to z 12.
        var wall = new SceneObject("wall") { Layer = Layers.Get("Building") }.AddComponent<BoxCollider>();
        (wall.Center, wall.Size) = (new Vector3(1.3f, 1, 6), new Vector3(8, 2, 1));
        var hero = CreateUnit(true, 0);
        var (behavior, destination, arrivals, maxDetour) =
            (hero.GetBehaviorController(), new Vector3(1.3f, 0, 12), 0, 0f);

        behavior.MoveTo(destination, true, () => arrivals++);
        Run(20, () =>
        {
            maxDetour = Math.Max(maxDetour, Math.Abs(hero.GetPosition().X - 1.3f));
            return arrivals > 0;
        });
        Assert.InRange(Vector3.Distance(destination, hero.GetPosition()), 0, 0.2f);
        // Half the wall is 4 wide, so a smaller detour would lead through it, and one above 6
        // would be needlessly long.
        Assert.InRange(maxDetour, 4, 6);

        behavior.MoveTo(new Vector3(1.3f, 0, 0), true);
        Run(0.5f);
        // Given half a second into the walk back, this order must win: the hero ends at the new
        // place, not at the earlier one.
        behavior.MoveTo(destination + Vector3.UnitX * 3);
        Run(5, () => StateOf(hero) != "Move");
        Assert.InRange(Vector3.Distance(destination + Vector3.UnitX * 3, hero.GetPosition()), 0, 0.2f);
        Assert.Empty(LoggedErrors);
    }

    [Fact]
    public void A_team_of_any_size_fills_its_rows_from_the_front()
    {
        var units = Enumerable.Range(0, 7)
            .Select(i => (SceneObject?)CreateUnit(true, 0, $$"""{"formation_row":1,"formation_col":{{i}} }"""))
                .ToList();
        var frontCell = GridManagerBase.ComposeGridID(0, 9);
        EndlessFormationController.Lineup(Battle.aPlayer!, frontCell, units, "left");
        // Seven units fill rows of three from front row 9 backwards: the last three stand in row
        // 9, the three before them in row 8, and the first one alone in row 7.
        Assert.Equal([7, 8, 8, 8, 9, 9, 9], units.Select(unit => RowOf(unit!)));
        Assert.Equal([0, 1, -1, 0, 1, -1, 0], units.Select(static unit => unit!.GetPropController().GetInt("init_x")));
    }

    [Fact]
    public void Only_a_hero_who_is_in_the_air_without_a_reason_is_reported_as_stuck()
    {
        var hero = CreateUnit(true, 0);
        var check = hero.AddComponent<CheckHeroStuckBug>();
        check.CheckSuck();
        hero.GetBehaviorController().GotoState("Bounce",
            JsonTree.Create("height", 3, "floating_time", 1, "keep_time", 0.5f));
        Run(0.6f);
        // The hero hangs near the top of its bounce of height 3, high enough to look stuck; the
        // state explains it, so the check must stay silent.
        Assert.InRange(hero.GetPosition().Y, 2.5f, 3.1f);
        check.CheckSuck();
        Assert.Empty(LoggedErrors);
        Run(3);
        // The same height once the bounce is over, now with no state to account for it.
        hero.SetPosition(hero.GetPosition() + Vector3.UnitY * 3);
        check.CheckSuck();
        Assert.Contains("stuck", LoggedErrors);
    }

    [Fact]
    public void A_patrol_visits_its_waypoints_and_its_followers_and_camera_stay_close()
    {
        new SceneObject("area").AddComponent<WalkArea>().Size = new Vector2(30, 30);
        var patrol = CreateWalker<PatrolAI>(-4);
        SceneObject[] points = [new("a"), new("b")];
        points[1].SetPosition(Vector3.UnitX * 6);
        // The null entry stands for a missing waypoint, which the patrol has to pass over.
        patrol.waypoints.AddRange([points[0], null, points[1]]);
        var (follower, agent) =
            (CreateWalker<CharacterObstacleAvoidance>(-8), CreateWalker<CharacterObstacleAvoidanceAgent>(8));
        (follower.moveSpeed, follower.target, agent.moveSpeed, agent.target) = (1, patrol.Object, 2, patrol.Object);
        var camera = new SceneObject("camera");
        camera.AddComponent<Camera>();
        camera.SetPosition(new Vector3(0, 9, -9));
        camera.AddComponent<TopDownCamera>().Target = patrol.Object;

        // Going through both points twice shows that the patrol starts over after its last
        // waypoint.
        foreach (var point in (SceneObject[])[.. points, .. points])
        {
            Run(10, () => Vector3.Distance(point.GetPosition(), patrol.Transform.Position) < 1);
            Assert.InRange(Vector3.Distance(point.GetPosition(), patrol.Transform.Position), 0, 1);
        }
        Assert.InRange(Vector3.Distance(follower.Transform.Position, patrol.Transform.Position), 0, 3);
        Assert.InRange(Vector3.Distance(agent.Transform.Position, patrol.Transform.Position), 0, 3);
        // The camera starts more than 10 away from the patrol, so a distance of 5 shows that it
        // has closed in and kept up.
        Assert.Equal(5, Vector3.Distance(camera.GetPosition(), patrol.Transform.Position), 0.2f);
        Assert.Empty(LoggedErrors);

        static T CreateWalker<T>(float z) where T : WalkingAvoider, new()
        {
            var walker = new SceneObject(typeof(T).Name);
            walker.SetPosition(Vector3.UnitZ * z);
            return walker.AddComponent<T>();
        }
    }

    private static BattleState Battle => GlobalManager.instance.currentBattleState!;
}
