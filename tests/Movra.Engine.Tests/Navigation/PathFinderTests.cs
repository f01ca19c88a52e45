/*
 * Checks path finding on a flat square that a wall at x = 0 divides. A path request is only queued
 * by the call and gets its points when the host runs a frame, whereas edges and ground are looked
 * up at once. The finder keeps its map between requests, so a collider that is added later counts
 * only after the map is invalidated.
 */
using System.Numerics;
using Movra.Engine.Navigation;
using Movra.Engine.Physics;

namespace Movra.Engine.Tests.Navigation;

public sealed class PathFinderTests : HostTest
{
    private readonly PathFinder _finder;

    /// <summary>Creates an area of 20 by 20 with a wall across it. At one end, the wall leaves a gap of 4.</summary>
    public PathFinderTests()
    {
        _finder = PathFinder.Current;
        new SceneObject("area").AddComponent<WalkArea>().Size = new Vector2(20, 20);
        // The box is 1 high and centred at -0.5, which puts the ground at height 0.
        AddBox("Terrain", new Vector3(0, -0.5f, 0), new Vector3(20, 1, 20));
        // The wall covers x from -0.5 to 0.5 and z from -10 to 6, so the only way past it is
        // between z = 6 and z = 10.
        AddBox("Building", new Vector3(0, 1, -2), new Vector3(1, 2, 16));
    }

    [Fact]
    public void A_path_leads_around_the_wall_in_few_straight_lines()
    {
        var request = _finder.Find(new Vector3(-5, 0, -5), new Vector3(5, 0, -5));
        Assert.False(request.IsDone);
        Host.RunFrame(0.01f);
        Assert.True(request.IsDone);
        var points = request.Points;
        Assert.Equal((new Vector3(-5, 0, -5), new Vector3(5, 0, -5)), (points[0], points[^1]));
        Assert.InRange(points.Count, 3, 6);
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
        {
            length += Vector3.Distance(points[i - 1], points[i]);
            var segment = points[i] - points[i - 1];
            // Moves a ball along the segment at half the wall's height. Its radius of 0.3 makes
            // sure that the path also keeps some distance from the wall.
            Assert.False(PhysicsWorld.Current.SphereCast(
                new Ray(points[i - 1] + Vector3.UnitY, segment), 0.3f, out _, segment.Length(),
                Layers.GetMask("Building")));
        }
        // Around the wall's end, two legs of about 11.9 and 1 across make 24.8. The upper limit
        // allows for clearance and a slight detour.
        Assert.InRange(length, 24, 28);
    }

    /// <summary>
    /// The first goal lies inside the wall and the second beyond the area's edge at x = -10. Both
    /// paths must end on the start's side.
    /// </summary>
    [Theory]
    [InlineData(-0.3f, -2, -1.25f, -2)]
    [InlineData(-30, 0, -9.75f, 0)]
    public void The_path_to_an_unreachable_goal_ends_near_it(float x, float z, float endX, float endZ)
    {
        var end = FindPath(new Vector3(-5, 0, -2), new Vector3(x, 0, z))[^1];
        Assert.InRange(Vector3.Distance(end, new Vector3(endX, 0, endZ)), 0, 0.6f);
    }

    [Fact]
    public void A_closed_gap_is_noticed_only_after_the_map_is_invalidated()
    {
        var (from, to) = (new Vector3(-5, 0, 0), new Vector3(5, 0, 0));
        Assert.Equal(to, FindPath(from, to)[^1]);
        // Fills the gap from z = 6 to z = 10. The next path still leads through it because the old
        // map is in use.
        AddBox("Building", new Vector3(0, 1, 8), new Vector3(1, 2, 4));
        Assert.Equal(to, FindPath(from, to)[^1]);
        _finder.Invalidate();
        Assert.True(FindPath(from, to)[^1].X < 0);
        // A start outside the area gives an empty path rather than an error.
        Assert.Empty(FindPath(new Vector3(100, 0, 0), to));
    }

    [Fact]
    public void Random_paths_stay_on_the_ground_and_near_their_start()
    {
        for (var i = 0; i < 50; i++)
        {
            // Covers a full circle in 50 steps with distances from 1 to 6. The limit of 9 below
            // leaves some room, and x must stay on the start's side of the wall.
            var request = _finder.FindInDirection(new Vector3(-5, 0, 0), 1 + i % 6, i * MathF.Tau / 50);
            Host.RunFrame(0.01f);
            Assert.InRange(Vector3.Distance(request.Points[0], request.Points[^1]), 0, 9);
            Assert.All(request.Points, p => Assert.InRange(p.X, -10, 0));
        }
    }

    [Fact]
    public void The_closest_edge_faces_away_from_the_obstacle()
    {
        Assert.True(_finder.TryFindEdge(new Vector3(-1.5f, 0, 0), out var distance, out var normal));
        // The normal points from the wall back to the asking point.
        Assert.Equal(-Vector3.UnitX, normal);
        Assert.InRange(distance, 0.4f, 1);
        // Here the wall and the area's border are both at least 4.5 away, which is too far for an
        // edge to be found.
        Assert.False(_finder.TryFindEdge(new Vector3(-5, 0, 0), out _, out _));
        Assert.False(_finder.TryFindEdge(new Vector3(50, 0, 0), out _, out _));
        // The point is above the wall's footprint, so the result is moved aside to free ground.
        Assert.True(_finder.TryFindGround(new Vector3(-0.4f, 3, 0), out var ground));
        Assert.Equal(new Vector3(-1.25f, 0, 0.25f), ground);
    }

    private static void AddBox(string layer, Vector3 position, Vector3 size)
    {
        var box = new SceneObject(layer) { Layer = Layers.Get(layer) };
        box.Transform.Position = position;
        box.AddComponent<BoxCollider>().Size = size;
    }

    /// <summary>
    /// Runs the one frame that a request needs before its points can be read.
    /// </summary>
    private IReadOnlyList<Vector3> FindPath(Vector3 from, Vector3 to)
    {
        var request = _finder.Find(from, to);
        Host.RunFrame(0.01f);
        return request.Points;
    }
}
