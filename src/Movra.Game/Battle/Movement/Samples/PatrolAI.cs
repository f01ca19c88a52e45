/*
 * Steers along a path to the current waypoint in each frame and moves on to the next index once
 * that point is reached or gone.
 */
namespace Movra.Game;

/// <summary>Walks from waypoint to waypoint in an endless loop.</summary>
public sealed class PatrolAI : WalkingAvoider
{
    public List<SceneObject?> waypoints = [];

    private int m_index;

    protected override void OnStarted()
    {
        waypoints.RemoveAll(static point => point == null);
        if (waypoints.Count < 2)
            Log.Error((waypoints.Count == 0 ? "No waypoints exists. " : "Assign more than 1 waypoint. ") + Object.Name);
        // Without waypoints, the modulo in OnFrame would divide by zero.
        Enabled = waypoints.Count > 0;
    }

    protected override void OnFrame()
    {
        var point = waypoints[m_index % waypoints.Count];
        // Only the index changes here; this frame still walks towards the old point.
        if (point == null || IsAt(point.GetPosition()))
            m_index = (m_index + 1) % waypoints.Count;
        if (point != null)
            Walk(MathUtils.Direction(SmoothDirection(DirectionTo(point.GetPosition()))));
    }
}
