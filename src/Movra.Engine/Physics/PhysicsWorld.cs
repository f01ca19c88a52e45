using Movra.Engine.Widgets;

namespace Movra.Engine.Physics;

/// <summary>
/// The colliders and bodies of the running host. Answers come in a fixed order and are the same to the bit in every
/// run. Bodies move in the fixed steps, those with <see cref="Body.IsManual"/> when they are told to.
/// </summary>
public sealed partial class PhysicsWorld : IDisposable
{
    /// <summary>In order of creation.</summary>
    private readonly List<Collider> _colliders = [];
    private readonly List<Body> _bodies = [];
    private readonly RigidBodySolver _solver = new();

    public PhysicsWorld()
    {
        GameHost.Current.FixedStepped += StepFixed;
        // What no widget lies in front of can be clicked.
        var events = PointerEvents.Current;
        var behind = events.ScenePicker;
        events.ScenePicker = (camera, ray, out point) =>
        {
            point = default;
            if (!Raycast(ray, out var hit, layers: camera.CullingMask))
                return behind?.Invoke(camera, ray, out point);
            point = hit.Point;
            return hit.Object;
        };
    }

    public static PhysicsWorld Current => GameHost.Current.Service<PhysicsWorld>();

    /// <summary>Moves the manual bodies by their velocities and tells of the triggers that they touch.</summary>
    public void StepManual(float seconds)
    {
        MoveBodies(seconds, manual: true);
        UpdateTriggers(manual: true);
    }

    public void Dispose() => _solver.Dispose();

    internal void Add(Collider collider)
    {
        _colliders.Insert(PlaceOf(_colliders, collider), collider);
        collider.Body = collider.Object.GetComponentInParent<Body>();
        collider.IsSettled = false;
        _solver.Add(collider);
    }

    internal void Remove(Collider collider)
    {
        _colliders.Remove(collider);
        _solver.Remove(collider);
        EndTouches(collider);
    }

    internal void Add(Body body)
    {
        _bodies.Insert(PlaceOf(_bodies, body), body);
        foreach (var collider in _colliders)
            if (ReferenceEquals(collider.Object, body.Object) || collider.Object.IsDescendantOf(body.Object))
                (collider.Body, collider.IsSettled) = (body, false);
    }

    internal void Remove(Body body)
    {
        _bodies.Remove(body);
        _solver.Remove(body);
    }

    /// <summary>Where something belongs by its age.</summary>
    private static int PlaceOf<T>(List<T> list, T item) where T : EngineObject
    {
        var at = list.Count;
        while (at > 0 && list[at - 1].Id > item.Id)
            at--;
        return at;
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
