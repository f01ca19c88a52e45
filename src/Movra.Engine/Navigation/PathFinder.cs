using System.Numerics;

namespace Movra.Engine.Navigation;

/// <summary>Finds paths through the <see cref="WalkArea"/>s of the loaded scene.</summary>
public sealed class PathFinder
{
    private readonly List<WalkArea> _areas = [];
    private List<PathRequest> _waiting = [];
    private List<PathRequest> _processing = [];

    public PathFinder() => GameHost.Current.FrameBegan += ProcessRequests;

    public static PathFinder Current => GameHost.Current.GetService<PathFinder>();

    /// <summary>Discards the scanned ground and obstacles, so that later searches scan them again.</summary>
    public void Invalidate()
    {
        foreach (var area in _areas)
            area.Invalidate();
    }

    /// <summary>
    /// Starts a search for a path to a point. The search runs at the start of the next frame. If the point can't be
    /// reached, the path leads to the nearest reachable point.
    /// </summary>
    public PathRequest Find(Vector3 from, Vector3 to, Action<PathRequest>? completed = null, bool smooth = true) =>
        AddRequest(completed, path => FindArea(from)?.FindPath(from, to, smooth, path));

    /// <summary>
    /// Starts a search for a path of about the given length. The angle is in radians, from the x axis towards the z
    /// axis.
    /// </summary>
    public PathRequest FindInDirection(
        Vector3 from, float length, float angle, Action<PathRequest>? completed = null) =>
        AddRequest(completed, path => FindArea(from)?.FindPathInDirection(from, length, angle, path));

    /// <summary>Finds the centre of the nearest walkable cell, within about two units of the given point.</summary>
    public bool TryFindGround(Vector3 point, out Vector3 ground)
    {
        ground = default;
        return FindArea(point) is { } area && area.TryFindGround(point, out ground);
    }

    /// <summary>
    /// Finds the nearest blocked cell within a distance of a point. The normal points away from the cell.
    /// </summary>
    public bool TryFindEdge(Vector3 point, out float distance, out Vector3 normal, float within = 2)
    {
        (distance, normal) = (0, default);
        return FindArea(point) is { } area && area.TryFindEdge(point, within, out distance, out normal);
    }

    internal void Add(WalkArea area) => _areas.Add(area);

    internal void Remove(WalkArea area) => _areas.Remove(area);

    private WalkArea? FindArea(Vector3 point)
    {
        foreach (var area in _areas)
            if (area.Contains(point))
                return area;
        return null;
    }

    private PathRequest AddRequest(Action<PathRequest>? completed, Action<List<Vector3>> find)
    {
        var request = new PathRequest(find, completed);
        _waiting.Add(request);
        return request;
    }

    private void ProcessRequests()
    {
        if (_waiting.Count == 0)
            return;
        (_waiting, _processing) = (_processing, _waiting);
        foreach (var request in _processing)
        {
            try
            {
                request.Process();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        _processing.Clear();
    }
}
