using System.Numerics;

namespace Movra.Engine.Navigation;

/// <summary>Finds ways through the <see cref="WalkArea"/>s of the loaded scene.</summary>
public sealed class PathFinder
{
    private readonly List<WalkArea> _areas = [];
    private List<PathRequest> _waiting = [];
    private List<PathRequest> _answering = [];

    public PathFinder() => GameHost.Current.FrameBegan += Answer;

    public static PathFinder Current => GameHost.Current.Service<PathFinder>();

    /// <summary>Looks at the ground and its obstacles anew.</summary>
    public void Scan()
    {
        foreach (var area in _areas)
            area.Scan();
    }

    /// <summary>A way that ends exactly at a point, or at the place nearest to it that can be reached.</summary>
    public PathRequest Find(Vector3 from, Vector3 to, Action<PathRequest>? answered = null, bool smooth = true) =>
        Ask(answered, path => AreaAt(from)?.FindPath(from, to, smooth, path));

    /// <summary>A way of about some length, towards an angle from the x axis.</summary>
    public PathRequest Wander(Vector3 from, float length, float angle, Action<PathRequest>? answered = null) =>
        Ask(answered, path => AreaAt(from)?.Wander(from, length, angle, path));

    /// <summary>The place nearest to a point where one can stand, within two units of it.</summary>
    public bool TryFindGround(Vector3 point, out Vector3 ground)
    {
        ground = default;
        return AreaAt(point) is { } area && area.FindGround(point, out ground);
    }

    /// <summary>
    /// The closest edge of the walkable ground around a point, with the direction that leads away from it.
    /// </summary>
    public bool TryFindEdge(Vector3 point, out float distance, out Vector3 normal, float within = 2)
    {
        (distance, normal) = (0, default);
        return AreaAt(point) is { } area && area.FindEdge(point, within, out distance, out normal);
    }

    internal void Add(WalkArea area) => _areas.Add(area);

    internal void Remove(WalkArea area) => _areas.Remove(area);

    private WalkArea? AreaAt(Vector3 point)
    {
        foreach (var area in _areas)
            if (area.Contains(point))
                return area;
        return null;
    }

    private PathRequest Ask(Action<PathRequest>? answered, Action<List<Vector3>> find)
    {
        var request = new PathRequest(find, answered);
        _waiting.Add(request);
        return request;
    }

    private void Answer()
    {
        if (_waiting.Count == 0)
            return;
        (_waiting, _answering) = (_answering, _waiting);
        foreach (var request in _answering)
        {
            try
            {
                request.Answer();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        _answering.Clear();
    }
}
