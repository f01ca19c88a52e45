using System.Numerics;
using Movra.Engine.Widgets;
using nkast.Aether.Physics2D.Dynamics;

namespace Movra.Engine.Physics;

/// <summary>
/// Simulates the 2D bodies and colliders of screens. Positions are relative to the <see cref="UIRoot"/> above each
/// object.
/// </summary>
public sealed partial class PhysicsWorld2D
{
    /// <summary>Scales widgets down for the solver, which works best with objects of about one metre.</summary>
    private const float MetresPerUnit = 0.01f;

    private readonly World _world = new(new nkast.Aether.Physics2D.Common.Vector2(0, -9.81f));
    private readonly List<Collider2D> _colliders = [];
    private readonly List<Solid> _solids = [];
    private bool _areSolidsOutdated;

    public PhysicsWorld2D()
    {
        GameHost.Current.FixedStepped += Step;
        var events = PointerEvents.Current;
        var fallbackPicker = events.ScenePicker;
        events.ScenePicker = (camera, ray, out point) =>
            Pick(ray, camera.CullingMask, out point) ?? fallbackPicker?.Invoke(camera, ray, out point);
    }

    public static PhysicsWorld2D Current => GameHost.Current.Service<PhysicsWorld2D>();

    internal void Add(Collider2D collider)
    {
        _colliders.Add(collider);
        _areSolidsOutdated = true;
    }

    internal void Remove(Collider2D collider)
    {
        _colliders.Remove(collider);
        _areSolidsOutdated = true;
        EndContacts(collider);
    }

    /// <summary>
    /// Called when a <see cref="Body2D"/> was added or removed. Assigns the colliders on its object and its descendants
    /// to their new body in the next step.
    /// </summary>
    internal void ReassignColliders(SceneObject o)
    {
        foreach (var solid in _solids)
            if (ReferenceEquals(solid.Object, o) || solid.Object.IsDescendantOf(o))
                solid.IsRemoved = true;
        _areSolidsOutdated = true;
    }

    private void Step()
    {
        if (_areSolidsOutdated)
            UpdateSolids();
        if (_solids.Count == 0)
            return;
        foreach (var solid in _solids)
            solid.WriteToSolver(_world);
        _world.Step(Time.FixedStep);
        foreach (var solid in _solids)
            solid.ReadFromSolver();
        UpdateContacts();
    }

    /// <summary>
    /// Assigns each collider to the body on its object or an ancestor. A collider without a body becomes immovable.
    /// </summary>
    private void UpdateSolids()
    {
        _areSolidsOutdated = false;
        for (var i = _solids.Count - 1; i >= 0; i--)
        {
            var solid = _solids[i];
            if (!solid.IsRemoved && solid.Colliders.TrueForAll(static c => c.IsRunning))
                continue;
            _world.Remove(solid.SolverBody);
            _solids.RemoveAt(i);
        }
        foreach (var collider in _colliders)
        {
            if (_solids.Exists(s => s.Colliders.Contains(collider)))
                continue;
            var body = collider.Object.GetComponentInParent<Body2D>();
            var owner = body is null ? collider.Object : body.Object;
            var solid = _solids.Find(s => ReferenceEquals(s.Object, owner));
            if (solid == null)
                _solids.Add(solid = new Solid(owner, body, _world.CreateBody()));
            solid.Colliders.Add(collider);
            solid.AreShapesOutdated = true;
        }
    }

    private SceneObject? Pick(in Ray ray, int layers, out Vector3 point)
    {
        point = default;
        for (var i = _solids.Count - 1; i >= 0; i--)
        {
            var solid = _solids[i];
            if (solid.Object.IsDestroyed || (layers >> solid.Object.Layer & 1) == 0
                || !solid.SolverBody.Enabled || !solid.TryIntersect(ray, out point))
                continue;
            var position = solid.ToSolverPosition(point);
            foreach (var fixture in solid.SolverBody.FixtureList)
                if (fixture.TestPoint(ref position) && fixture.Tag is Collider2D { IsRunning: true } collider)
                    return collider.Object;
        }
        return null;
    }
}
