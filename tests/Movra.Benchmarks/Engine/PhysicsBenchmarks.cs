/*
 * Times 100 physics steps with 20 moving spheres among 100 boxes on a bumpy mesh. Run builds the
 * scene through AddGround and AddCollider, runs the host once and then measures Step, which moves
 * the world and makes two queries for each unit. The layers given to AddCollider must match the
 * masks of the queries, or these would find nothing.
 */
using System.Numerics;
using Movra.Engine;
using Movra.Engine.Physics;

namespace Movra.Benchmarks.Engine;

/// <summary>
/// Measures the physics of a battle of 10 against 10: in each step, every unit moves, looks for others nearby and finds
/// the ground below it.
/// </summary>
public static class PhysicsBenchmarks
{
    public static void Run()
    {
        using var host = new GameHost();
        var world = PhysicsWorld.Current;
        AddGround();
        // The boxes form a grid with gaps of 10, from (-45, 0, -45) for i = 0 to (45, 0, 45) for i
        // = 99.
        for (var i = 0; i < 100; i++)
            AddCollider<BoxCollider>("Tree", new Vector3(i % 10 * 10 - 45, 0, i / 10 * 10 - 45));
        var units = new List<Body>();
        for (var i = 0; i < 20; i++)
        {
            // Units stand 3 apart in rows of five, so the last is at (12, 1, 9). Those with an
            // even i start with the velocity -1 along X, the others with 1.
            var body = AddCollider<SphereCollider>(
                "XObject", new Vector3(i % 5 * 3, 1, i / 5 * 3)).Object.AddComponent<Body>();
            (body.IsManual, body.Velocity) = (true, new Vector3(i % 2 * 2 - 1, 0, 0));
            units.Add(body);
        }
        var neighbours = new List<Collider>();
        var (unitLayer, ground) = (Layers.GetMask("XObject"), Layers.GetMask("Terrain"));
        host.Run(0.1f);

        Benchmark.PrintShortestTime("physics of 100 battle steps", () =>
        {
            for (var i = 0; i < 100; i++)
                Step();
        });

        void Step()
        {
            world.StepManual(0.03333f);
            foreach (var unit in units)
            {
                world.OverlapSphere(unit.Transform.Position, 2, neighbours, unitLayer);
                world.Raycast(new Ray(unit.Transform.Position with { Y = 100 }, -Vector3.UnitY), out _, layers: ground);
                // Turning round after each step keeps the units near their places, so that later
                // runs find about as many neighbours as the first.
                unit.Velocity = -unit.Velocity;
            }
        }
    }

    private static T AddCollider<T>(string layer, Vector3 position) where T : Collider, new()
    {
        var obj = new SceneObject(layer) { Layer = Layers.Get(layer) };
        obj.Transform.Position = position;
        return obj.AddComponent<T>();
    }

    private static void AddGround()
    {
        const int side = 50;
        var vertices = new Vector3[(side + 1) * (side + 1)];
        // There are 51 x 51 vertices, 2 apart, so X and Z go from -50 to 50. The height stays
        // within 0.2 of zero, far below the start of the rays at 100.
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new Vector3(i % (side + 1) * 2 - side, MathF.Sin(i) * 0.2f, i / (side + 1) * 2 - side);
        var indexes = new List<int>();
        for (var z = 0; z < side; z++)
            for (var x = 0; x < side; x++)
            {
                // Each square becomes two triangles that share a diagonal. The first square has
                // the vertices 0, 51, 52 and 0, 52, 1.
                var index = z * (side + 1) + x;
                indexes.AddRange([index, index + side + 1, index + side + 2, index, index + side + 2, index + 1]);
            }
        AddCollider<MeshCollider>("Terrain", default).SetMesh(vertices, indexes.ToArray());
    }
}
