using Movra.Engine.Widgets;

namespace Movra.Engine.Physics;

/// <summary>
/// The colliders and bodies of the running game. Queries return exactly the same results in the same order in every
/// run. Bodies move in the fixed steps, except those with <see cref="Body.IsManual"/>.
/// </summary>
public sealed partial class PhysicsWorld : IDisposable
{
    /// <summary>Sorted by age, oldest first.</summary>
    private readonly List<Collider> _colliders = [];
    private readonly List<Body> _bodies = [];
    private readonly RigidBodySolver _solver = new();

    public PhysicsWorld()
    {
        GameHost.Current.FixedStepped += StepFixed;
        // Makes scene objects clickable where no widget covers them.
        var events = PointerEvents.Current;
        var fallbackPicker = events.ScenePicker;
        events.ScenePicker = (camera, ray, out point) =>
        {
            point = default;
            if (!Raycast(ray, out var hit, layers: camera.CullingMask))
                return fallbackPicker?.Invoke(camera, ray, out point);
            point = hit.Point;
            return hit.Object;
        };
    }

    public static PhysicsWorld Current => GameHost.Current.GetService<PhysicsWorld>();

    /// <summary>
    /// Moves the manual bodies by their velocities, and then reports their contacts that have begun or ended.
    /// </summary>
    public void StepManual(float seconds)
    {
        MoveBodies(seconds, manual: true);
        UpdateTriggers(manual: true);
    }

    public void Dispose() => _solver.Dispose();

    internal void Add(Collider collider)
    {
        _colliders.Insert(FindInsertIndex(_colliders, collider), collider);
        collider.Body = collider.Object.GetComponentInParent<Body>();
        collider.HasBeenChecked = false;
        _solver.Add(collider);
    }

    internal void Remove(Collider collider)
    {
        _colliders.Remove(collider);
        _solver.Remove(collider);
        EndContacts(collider);
    }

    internal void Add(Body body)
    {
        _bodies.Insert(FindInsertIndex(_bodies, body), body);
        foreach (var collider in _colliders)
            if (ReferenceEquals(collider.Object, body.Object) || collider.Object.IsDescendantOf(body.Object))
                (collider.Body, collider.HasBeenChecked) = (body, false);
    }

    internal void Remove(Body body)
    {
        _bodies.Remove(body);
        _solver.Remove(body);
    }

    /// <summary>Returns the index at which an item has to be inserted to keep a list sorted by age.</summary>
    private static int FindInsertIndex<T>(List<T> list, T item) where T : EngineObject
    {
        var index = list.Count;
        while (index > 0 && list[index - 1].Id > item.Id)
            index--;
        return index;
    }

    private void StepFixed()
    {
        MoveBodies(Time.FixedStep, manual: false);
        _solver.Step(Time.FixedStep, _bodies, _colliders);
        UpdateTriggers(manual: false);
    }

    private void MoveBodies(float seconds, bool manual)
    {
        foreach (var body in _bodies)
            if (body.IsManual == manual && !body.IsKinematic && !body.UseGravity && body.Velocity != default)
                body.Transform.Position += body.Velocity * seconds;
    }
}
