/*
 * Exercises ray casts, overlap tests, sphere casts, triggers, bodies and pointer picking against
 * real scene objects. AddCollider builds a named shape and returns its collider, which a test then
 * queries through _world or moves. Queries see new positions and settings at once, while triggers
 * and bodies need time to pass through Host.RunFrame, Host.Run or StepManual. AddListener hooks a
 * collider up to a list of strings, so that the content and order of trigger calls can be compared
 * in one assertion.
 */
using System.Numerics;
using Movra.Engine.Drawing;
using Movra.Engine.Physics;
using Movra.Engine.Widgets;

namespace Movra.Engine.Tests.Physics;

public sealed class PhysicsWorldTests : HostTest
{
    private readonly PhysicsWorld _world;
    /// <summary>
    /// Overlap queries replace the content of this list, so tests reuse it without clearing it.
    /// Sharing it also lets the allocation test run its second pass with a list that has already
    /// grown.
    /// </summary>
    private readonly List<Collider> _overlapping = [];

    /// <summary>
    /// The base class constructor has finished by the time the current world is read here.
    /// </summary>
    public PhysicsWorldTests() => _world = PhysicsWorld.Current;

    /// <summary>
    /// Each row holds a shape, a ray origin, a direction and the expected distance, where -1 means
    /// no hit. The turned box shows its edge at half its diagonal, so 10 - 1.4142 = 8.5858. The
    /// capsule's upper cap has its centre at y = 1, so at y = 1.5 its surface is sqrt(1 - 0.25) =
    /// 0.866 from the axis and the distance is 9.134. Rays that start inside a shape, or that reach
    /// the mesh from below, must miss.
    /// </summary>
    [Theory]
    [InlineData("sphere", 0, 0, -10, 0, 0, 1, 9)]
    [InlineData("sphere", 0, 1.01f, -10, 0, 0, 1, -1)]
    [InlineData("sphere", 0, 0, 0.5f, 0, 0, 1, -1)]
    [InlineData("sphere", 0, 0, 10, 0, 0, 1, -1)]
    [InlineData("box", 0.9f, 0.9f, -10, 0, 0, 1, 9)]
    [InlineData("box", 0, 0, -0.5f, 0, 0, 1, -1)]
    [InlineData("box", -10, 1.01f, 0, 1, 0, 0, -1)]
    [InlineData("turned box", -10, 0, 0, 1, 0, 0, 8.5858f)]
    [InlineData("capsule", 0, 10, 0, 0, -1, 0, 8)]
    [InlineData("capsule", -10, 0.9f, 0, 1, 0, 0, 9)]
    [InlineData("capsule", -10, 1.5f, 0, 1, 0, 0, 9.134f)]
    [InlineData("capsule", 0, 1.5f, 0, 0, 1, 0, -1)]
    [InlineData("mesh", 0.2f, 5, 0.2f, 0, -1, 0, 5)]
    [InlineData("mesh", 0.5f, 5, 0.5f, 0, -1, 0, 5)]
    [InlineData("mesh", 0.2f, -5, 0.2f, 0, 1, 0, -1)]
    public void A_ray_hits_each_shape_from_outside_only(string shape, float x, float y, float z, float dx, float dy,
        float dz, float distance)
    {
        AddCollider(shape);
        // The direction is three times too long on purpose: the distance must come out in world
        // units, not in multiples of the direction's length.
        var isHit = _world.Raycast(new Ray(new Vector3(x, y, z), new Vector3(dx, dy, dz) * 3), out var hit);
        Assert.Equal(distance >= 0, isHit);
        if (!isHit)
            return;
        Assert.Equal(distance, hit.Distance, 0.001f);
        // The normal must face the ray. The flattest case is the turned box, whose faces give
        // about -0.707, so -0.4 leaves room for rounding.
        Assert.True(Vector3.Dot(hit.Normal, new Vector3(dx, dy, dz)) < -0.4f);
        // The last argument limits the ray's length. Ending it 0.01 short of the surface must turn
        // the hit into a miss.
        Assert.False(_world.Raycast(new Ray(new Vector3(x, y, z), new Vector3(dx, dy, dz)), out _, distance - 0.01f));
    }

    [Fact]
    public void Queries_respect_layers_and_disabled_colliders_and_have_a_fixed_order()
    {
        // The farthest sphere is created first, so that order by distance and order of creation
        // give different results below.
        var far = AddCollider("sphere", new Vector3(0, 0, 6));
        var near = AddCollider("sphere", new Vector3(0, 0, 3));
        var twin = AddCollider("sphere", new Vector3(0, 0, 3));
        // The layer changes after the collider was added, and the masked ray cast must already
        // skip it and reach the twin behind the same surface.
        near.Object.Layer = Layers.Get("Terrain");
        var ray = new Ray(new Vector3(0, 0, -1), Vector3.UnitZ);
        Assert.True(_world.Raycast(ray, out var hit));
        Assert.Same(near, hit.Collider);
        Assert.True(_world.Raycast(ray, out hit, layers: Layers.GetMask("Default")));
        Assert.Same(twin, hit.Collider);
        var hits = new List<RayHit>();
        _world.RaycastAll(ray, hits);
        // Ray hits are sorted by distance. The two spheres in the same place tie, and the one
        // created first comes first.
        Assert.Equal([near, twin, far], hits.Select(h => h.Collider));

        // Both distances are within the summed radii of 2.5: the near pair is 1 away from the
        // centre and the far sphere 2. Unlike ray hits, overlaps come in order of creation.
        _world.OverlapSphere(new Vector3(0, 0, 4), 1.5f, _overlapping);
        Assert.Equal([far, near, twin], _overlapping);
        // Switching a collider off and on must not move it to the end of the order.
        near.Enabled = false;
        near.Enabled = true;
        twin.IsTrigger = true;
        _world.OverlapSphere(new Vector3(0, 0, 4), 1.5f, _overlapping, triggers: false);
        Assert.Equal([far, near], _overlapping);
        far.Object.SetActive(false);
        // No frame runs after the move, so the query itself has to notice the new position. The
        // twin still lies on the ray but is a trigger, which this query leaves out.
        near.Transform.Position = new Vector3(50, 0, 0);
        Assert.False(_world.Raycast(ray, out _, triggers: false));
    }

    /// <summary>
    /// The distance is how far the ball's centre travels. For the sphere at y = 1.4 the centres are
    /// 1.5 apart on contact, so the ball stops sqrt(2.25 - 1.96) = 0.5385 before the middle, at
    /// 9.4615. For the box at x = 1.4 the ball meets the edge at x = 1, and sqrt(0.25 - 0.16) = 0.3
    /// before the front face gives 8.7. An offset of 1.6 from the sphere or 0.6 from the mesh
    /// exceeds the reach.
    /// </summary>
    [Theory]
    [InlineData("sphere", 0, 1.4f, 9.4615f)]
    [InlineData("sphere", 0, 1.6f, -1)]
    [InlineData("box", 1.4f, 0, 8.7f)]
    [InlineData("mesh", 0.3f, 0.3f, 9.6f)]
    [InlineData("mesh", 0.3f, 0.6f, -1)]
    public void A_sphere_cast_stops_at_the_first_contact(string shape, float x, float y, float distance)
    {
        AddCollider(shape);
        Assert.Equal(distance >= 0,
            _world.SphereCast(new Ray(new Vector3(x, y, -10), Vector3.UnitZ), 0.5f, out var hit, 20));
        if (distance >= 0)
            Assert.Equal(distance, hit.Distance, 0.005f);
        // A shape that the sphere touches from the start is no hit.
        Assert.False(_world.SphereCast(new Ray(new Vector3(0, 0, -1.1f), Vector3.UnitZ), 0.5f, out _, 0.1f));
    }

    [Fact]
    public void Rays_and_spheres_find_every_part_of_a_large_mesh()
    {
        var vertices = new List<Vector3>();
        // The inner loop runs over z, so the vertex at (x, z) has the index x * 41 + z. The index
        // lists and the height check below rely on this.
        for (var x = 0; x <= 40; x++)
            for (var z = 0; z <= 40; z++)
                vertices.Add(new Vector3(x, MathF.Sin(x * 0.7f) * MathF.Cos(z * 0.9f), z));
        var indexes = new List<int>();
        for (var x = 0; x < 40; x++)
            for (var z = 0; z < 40; z++)
            {
                // Adding 1 goes one step along z and adding 41 one step along x. Both triangles
                // keep the winding of the small mesh in AddCollider, which rays hit from above.
                var corner = x * 41 + z;
                indexes.AddRange([corner, corner + 1, corner + 42, corner, corner + 42, corner + 41]);
            }
        var mesh = new SceneObject("ground").AddComponent<MeshCollider>();
        mesh.SetMesh(vertices.ToArray(), indexes.ToArray());
        // Some of the rays hit an edge between two triangles. They must not pass through the mesh there.
        for (var x = 0f; x <= 40; x += 0.25f)
            for (var z = 0f; z <= 40; z += 0.25f)
            {
                Assert.True(_world.Raycast(new Ray(new Vector3(x, 100, z), -Vector3.UnitY), out var hit), $"{x} {z}");
                // Steps of 0.25 are exact in a float, so the remainder test finds precisely the
                // grid corners, where the surface height equals that of the vertex.
                if (x % 1 == 0 && z % 1 == 0)
                    Assert.Equal(vertices[(int)x * 41 + (int)z].Y, hit.Point.Y, 0.0001f);
            }
        // The surface never rises above 1, and this ball reaches down only to y = 2.
        _world.OverlapSphere(new Vector3(20, 3, 20), 1, _overlapping);
        Assert.Empty(_overlapping);
        // The vertex at (20, 20) lies at about y = 0.65, well inside this ball. Many triangles are
        // in reach, but the collider must be listed once.
        _world.OverlapSphere(new Vector3(20, 1.5f, 20), 1.6f, _overlapping);
        Assert.Single(_overlapping);
    }

    [Fact]
    public void A_mesh_collider_uses_the_drawn_mesh_and_penetration_depth_is_measured()
    {
        var house = new SceneObject("house");
        var part = new SceneObject("part", house);
        // The drawn mesh sits on a child, 2 above the object that gets the collider. The hit at y
        // = 2 shows that the child's offset is taken into account.
        part.Transform.LocalPosition = new Vector3(0, 2, 0);
        part.AddComponent<MeshRenderer>().Mesh = new Mesh(
            [
                new MeshVertex { Position = default },
                new MeshVertex { Position = Vector3.UnitZ },
                new MeshVertex { Position = new Vector3(1, 0, 1) },
            ],
            [0, 1, 2]);
        house.AddComponent<MeshCollider>();
        Assert.True(_world.Raycast(new Ray(new Vector3(0.2f, 9, 0.5f), -Vector3.UnitY), out var hit));
        Assert.Equal(2, hit.Point.Y, 0.0001f);

        // Two spheres of radius 1 whose centres are 1.5 apart overlap by 0.5. The direction is the
        // way the first one has to move to get free, here towards negative X.
        var (a, b) = (AddCollider("sphere", new Vector3(20, 0, 0)), AddCollider("sphere", new Vector3(21.5f, 0, 0)));
        Assert.True(PhysicsWorld.TryGetPenetration(a, b, out var direction, out var depth));
        Assert.Equal(0.5f, depth, 0.01f);
        Assert.True(direction.X < -0.99f);
        Assert.False(PhysicsWorld.TryGetPenetration(a, AddCollider("sphere"), out _, out _));
    }

    [Fact]
    public void Triggers_notify_both_sides_of_entering_and_leaving()
    {
        var calls = new List<string>();
        var zone = AddListener(AddCollider("sphere"), "zone", calls);
        zone.IsTrigger = true;
        // This box overlaps the zone from the start, yet it has neither a body nor a listener and
        // never moves. The lists below show that the zone isn't told about it.
        AddCollider("box");
        var soldier = AddListener(AddCollider("box", new Vector3(5, 0, 0)), "soldier", calls);
        Host.RunFrame(0.02f);
        Assert.Empty(calls);
        // The zone ends at x = 1 and the box reaches 1 to the left of its centre, so they touch
        // below x = 2: 1.9 is inside and 2.1 outside.
        soldier.Transform.Position = new Vector3(1.9f, 0, 0);
        Host.RunFrame(0.02f);
        // A second frame with the same overlap must not repeat the calls.
        Host.RunFrame(0.02f);
        Assert.Equal(["zone + soldier", "soldier + zone"], calls);
        calls.Clear();
        soldier.Transform.Position = new Vector3(2.1f, 0, 0);
        Host.RunFrame(0.02f);
        Assert.Equal(["zone - soldier", "soldier - zone"], calls);

        soldier.Transform.Position = Vector3.Zero;
        Host.RunFrame(0.02f);
        calls.Clear();
        // Disabling the trigger reports the exits at once, without another frame.
        zone.Enabled = false;
        Assert.Equal(["zone - soldier", "soldier - zone"], calls);
    }

    [Fact]
    public void Bodies_obey_velocity_gravity_and_kinematic_mode()
    {
        AddCollider("ground");
        // The body doesn't ask for gravity, which is why its height is compared below without any
        // tolerance.
        var glider = AddCollider("sphere", new Vector3(0, 5, 0)).Object.AddComponent<Body>();
        glider.Velocity = new Vector3(2, 0, 0);
        var fallingBox = AddCollider("small box", new Vector3(10, 3, 0)).Object.AddComponent<Body>();
        (fallingBox.UseGravity, fallingBox.Velocity) = (true, new Vector3(1, 0, 0));
        Host.Run(1);
        Assert.Equal(2, glider.Transform.Position.X, 0.05f);
        Assert.Equal(5, glider.Transform.Position.Y);
        // The velocity stays set, but a kinematic body ignores it, so four more seconds leave it
        // at x = 2.
        glider.IsKinematic = true;
        Host.Run(4);
        Assert.Equal(2, glider.Transform.Position.X, 0.05f);
        // The ground's top is at y = 0, so a box with an edge of 0.5 comes to rest with its centre
        // at 0.25. Its X shows that it also moved sideways.
        Assert.Equal(0.25f, fallingBox.Transform.Position.Y, 0.05f);
        Assert.True(fallingBox.Transform.Position.X > 10.2f);

        // A kinematic body stays where its transform puts it, even with gravity switched on.
        fallingBox.IsKinematic = true;
        fallingBox.Transform.Position = new Vector3(0, 9, 0);
        Host.Run(1);
        Assert.Equal(new Vector3(0, 9, 0), fallingBox.Transform.Position);
    }

    [Fact]
    public void Manual_bodies_and_their_triggers_only_move_in_manual_steps()
    {
        var calls = new List<string>();
        var zone = AddListener(AddCollider("sphere"), "zone", calls);
        zone.IsTrigger = true;
        var unit = AddCollider("sphere", new Vector3(3, 0, 0)).Object.AddComponent<Body>();
        (unit.IsManual, unit.Velocity) = (true, new Vector3(-10, 0, 0));
        // Ordinary frames must leave a manual body alone, both here and after it is put in a new
        // place.
        Host.Run(1);
        Assert.Equal(3, unit.Transform.Position.X);
        unit.Transform.Position = new Vector3(2.5f, 0, 0);
        Host.Run(0.1f);
        for (var i = 0; i < 4; i++)
        {
            // Each step moves the unit by 10 * 0.03333 = 0.33. The second one takes it from 2.17
            // to 1.83, below the 2 at which the spheres touch. The enter call comes before that
            // position in the list because it is made within the step.
            _world.StepManual(0.03333f);
            calls.Add($"{unit.Transform.Position.X:0.00}");
        }
        Assert.Equal(["2.17", "zone + sphere", "1.83", "1.50", "1.17"], calls);
    }

    [Fact]
    public void A_collider_is_clicked_unless_a_widget_lies_in_front()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.CullingMask = Layers.GetMask("Building");
        var house = AddCollider("box", new Vector3(0, 0, 10)).Object;
        // The house is in front of the camera but on a layer outside its culling mask, so it can't
        // be picked yet.
        Assert.Null(PointerEvents.Current.Pick(new Vector2(320, 512), out _));
        house.Layer = Layers.Get("Building");
        Assert.Same(house, PointerEvents.Current.Pick(new Vector2(320, 512), out var point));
        // The picked point lies on the front face, 1 before the box's centre at z = 10.
        Assert.Equal(9, point.Z, 0.01f);

        var button = new SceneObject("button", UIRoot.Create().Object);
        button.AddComponent<Widget>();
        button.AddComponent<TouchArea>();
        Host.RunFrame(0.02f);
        // The house is still behind the same screen position, but the widget takes precedence.
        Assert.Same(button, PointerEvents.Current.Pick(new Vector2(320, 512), out _));
    }

    [Fact]
    public void Queries_and_steps_allocate_nothing()
    {
        // The spheres are 3 apart and move at the same speed, so they never meet. Only the trigger
        // added below overlaps one of them.
        for (var i = 0; i < 50; i++)
            AddCollider("sphere", new Vector3(i * 3, 0, 0)).Object.AddComponent<Body>().Velocity = Vector3.UnitX;
        AddCollider("sphere").IsTrigger = true;
        // The first pass lets lists and buffers grow to their final size and compiles the code.
        // Without it the measured pass would count that memory too.
        RunStepsAndQueries();
        // The counter covers only the current thread, so work done on other threads wouldn't show
        // up.
        var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        RunStepsAndQueries();
        Assert.Equal(allocatedBefore, GC.GetAllocatedBytesForCurrentThread());

        void RunStepsAndQueries()
        {
            Host.Run(0.2f);
            _world.Raycast(new Ray(default, Vector3.UnitX), out _);
            _world.OverlapSphere(default, 100, _overlapping);
        }
    }

    /// <summary>
    /// Creates an object named after its shape, which is the name that trigger calls report.
    /// Spheres and boxes reach 1 from their centre along each axis, and the capsule reaches 1
    /// sideways and 2 up and down, which the expected distances build on.
    /// </summary>
    private static Collider AddCollider(string shape, Vector3 position = default)
    {
        var shapeObject = new SceneObject(shape);
        shapeObject.Transform.Position = position;
        switch (shape)
        {
            case "sphere":
                shapeObject.AddComponent<SphereCollider>().Radius = 1;
                break;
            case "capsule":
                shapeObject.AddComponent<CapsuleCollider>().Height = 2;
                shapeObject.Transform.LocalScale = new Vector3(2);
                break;
            case "mesh":
                shapeObject.AddComponent<MeshCollider>()
                    .SetMesh([default, Vector3.UnitZ, new Vector3(1, 0, 1), Vector3.UnitX],
                    [0, 1, 2, 0, 2, 3]);
                break;
            case "ground":
                shapeObject.AddComponent<BoxCollider>().Size = new Vector3(100, 2, 100);
                // Overrides the position argument: with a height of 2, the centre at y = -1 puts
                // the top at y = 0.
                shapeObject.Transform.Position = -Vector3.UnitY;
                break;
            case "small box":
                shapeObject.AddComponent<BoxCollider>().Size = new Vector3(0.5f);
                break;
            // Any name without a case of its own ends up here as a box with an edge of 2. The
            // turned box is the same one rotated by 45 degrees about Y.
            default:
                shapeObject.AddComponent<BoxCollider>();
                shapeObject.Transform.LocalScale = new Vector3(2);
                if (shape == "turned box")
                    shapeObject.Transform.EulerAngles = new Vector3(0, 45, 0);
                break;
        }
        return shapeObject.Need<Collider>();
    }

    private static Collider AddListener(Collider collider, string name, List<string> calls)
    {
        // The name belongs to the whole object, so the listener added next reports it as its own.
        collider.Name = name;
        collider.Object.AddComponent<Listener>().Calls = calls;
        return collider;
    }

    /// <summary>
    /// Writes the receiver first and the other collider second, with + for entering and - for
    /// leaving.
    /// </summary>
    private sealed class Listener : Component, ITriggerReceiver
    {
        [NotInTemplate]
        public List<string> Calls = [];

        public void OnTriggerEnter(Collider other) => Calls.Add($"{Name} + {other.Name}");

        public void OnTriggerExit(Collider other) => Calls.Add($"{Name} - {other.Name}");
    }
}
