using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>
/// The latest known path to a target. Finding a path takes a frame, so each search starts as soon as the previous one
/// is done.
/// </summary>
public sealed class Route
{
    private PathRequest? m_request;
    private IReadOnlyList<Vector3> m_corners = [];

    /// <summary>
    /// Gets the direction to the next corner and the length of the whole path. Returns false if no path is known.
    /// </summary>
    public bool TryGetDirection(Vector3 start, Vector3 to, out Vector3 direction, out float length)
    {
        if (m_request is not { IsDone: false })
            (m_corners, m_request) = (m_request?.Points ?? [], PathFinder.Current.Find(start, to));
        direction = Vector3.Zero;
        length = 0;
        if (m_corners.Count < 2)
            return false;
        direction = MathUtils.Direction(m_corners[1] - start);
        for (var i = 1; i < m_corners.Count; i++)
            length += Vector3.Distance(m_corners[i - 1], m_corners[i]);
        return true;
    }
}
