using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>
/// The latest known path to a target. A search takes a frame, and the next one starts when the path is requested again.
/// </summary>
public sealed class Route
{
    private PathRequest? m_request;
    private IReadOnlyList<Vector3> m_waypoints = [];

    /// <summary>
    /// Gets the direction to the next waypoint and the length of the whole path. Returns false if no path is known.
    /// </summary>
    public bool TryGetDirection(Vector3 start, Vector3 to, out Vector3 direction, out float length)
    {
        if (m_request is not { IsDone: false })
            (m_waypoints, m_request) = (m_request?.Points ?? [], PathFinder.Current.Find(start, to));
        direction = Vector3.Zero;
        length = 0;
        if (m_waypoints.Count < 2)
            return false;
        direction = MathUtils.Direction(m_waypoints[1] - start);
        for (var i = 1; i < m_waypoints.Count; i++)
            length += Vector3.Distance(m_waypoints[i - 1], m_waypoints[i]);
        return true;
    }
}
