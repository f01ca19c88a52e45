using System.Numerics;
using Movra.Engine.Widgets;
using nkast.Aether.Physics2D.Dynamics;

namespace Movra.Engine.Physics;

/// <summary>
/// Simulates the 2D bodies and colliders of screens. Positions are relative to the <see cref="UIRoot"/> that contains
/// the object.
/// </summary>
public sealed partial class PhysicsWorld2D
{
    /// <summary>Scales widgets down for the solver, which works best with objects of about one metre.</summary>
    private const float MetresPerUnit = 0.01f;

    private readonly World _world = new(new nkast.Aether.Physics2D.Common.Vector2(0, -9.81f));
    private readonly List<Collider2D> _colliders = [];
    private readonly List<SimulatedObject> _simulatedObjects = [];
    private bool _areSimulatedObjectsOutdated;

    public PhysicsWorld2D()
    {
        GameHost.Current.FixedStepped += Step;
        var events = PointerEvents.Current;
        var fallbackPicker = events.ScenePicker;
        events.ScenePicker = (camera, ray, out point) =>
            Pick(ray, camera.CullingMask, out point) ?? fallbackPicker?.Invoke(camera, ray, out point);
    }

    public static PhysicsWorld2D Current => GameHost.Current.GetService<PhysicsWorld2D>();

    internal void Add(Collider2D collider)
    {
        _colliders.Add(collider);
        _areSimulatedObjectsOutdated = true;
    }

    internal void Remove(Collider2D collider)
    {
        _colliders.Remove(collider);
        _areSimulatedObjectsOutdated = true;
        EndContacts(collider);
    }

    /// <summary>
    /// Called when a <see cref="Body2D"/> was added or removed. Assigns the colliders on its object and its descendants
    /// to their new body in the next step.
    /// </summary>
    internal void ReassignColliders(SceneObject bodyObject)
    {
        foreach (var simulated in _simulatedObjects)
            if (ReferenceEquals(simulated.Object, bodyObject) || simulated.Object.IsDescendantOf(bodyObject))
                simulated.IsRemoved = true;
        _areSimulatedObjectsOutdated = true;
    }

    private void Step()
    {
        if (_areSimulatedObjectsOutdated)
            UpdateSimulatedObjects();
        if (_simulatedObjects.Count == 0)
            return;
        foreach (var simulated in _simulatedObjects)
            simulated.WriteToSolver(_world);
        _world.Step(Time.FixedStep);
        foreach (var simulated in _simulatedObjects)
            simulated.ReadFromSolver();
        UpdateContacts();
    }

    /// <summary>
    /// Assigns each collider to the body on its object or an ancestor. A collider without a body becomes immovable.
    /// </summary>
    private void UpdateSimulatedObjects()
    {
        _areSimulatedObjectsOutdated = false;
        for (var i = _simulatedObjects.Count - 1; i >= 0; i--)
        {
            var simulated = _simulatedObjects[i];
            if (!simulated.IsRemoved && simulated.Colliders.TrueForAll(static c => c.IsRunning))
                continue;
            _world.Remove(simulated.SolverBody);
            _simulatedObjects.RemoveAt(i);
        }
        foreach (var collider in _colliders)
        {
            if (_simulatedObjects.Exists(s => s.Colliders.Contains(collider)))
                continue;
            var body = collider.Object.GetComponentInParent<Body2D>();
            var owner = body is null ? collider.Object : body.Object;
            var simulated = _simulatedObjects.Find(s => ReferenceEquals(s.Object, owner));
            if (simulated == null)
                _simulatedObjects.Add(simulated = new SimulatedObject(owner, body, _world.CreateBody()));
            simulated.Colliders.Add(collider);
            simulated.AreShapesOutdated = true;
        }
    }

    private SceneObject? Pick(in Ray ray, int layers, out Vector3 point)
    {
        point = default;
        for (var i = _simulatedObjects.Count - 1; i >= 0; i--)
        {
            var simulated = _simulatedObjects[i];
            if (simulated.Object.IsDestroyed || (layers >> simulated.Object.Layer & 1) == 0
                || !simulated.SolverBody.Enabled || !simulated.TryIntersect(ray, out point))
                continue;
            var position = simulated.ToSolverPosition(point);
            foreach (var fixture in simulated.SolverBody.FixtureList)
                if (fixture.TestPoint(ref position) && fixture.Tag is Collider2D { IsRunning: true } collider)
                    return collider.Object;
        }
        return null;
    }
}
