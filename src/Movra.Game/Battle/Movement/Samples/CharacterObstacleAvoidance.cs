/*
 * Takes the path direction to the target in each frame, already adjusted for obstacles, smooths it
 * and walks. Within waypointDistance it passes zero, because CharacterMover would otherwise keep
 * its last vector.
 */
namespace Movra.Game;

/// <summary>Follows a target and steers around obstacles.</summary>
public class CharacterObstacleAvoidance : WalkingAvoider
{
    public SceneObject? target;

    protected override void OnFrame()
    {
        if (target == null)
            Log.Error("Destination target not assign.");
        else
            Walk(IsAt(target.GetPosition()) ? Vector3.Zero : Smooth(DirectionTo(target.GetPosition())));
    }

    protected virtual Vector3 Smooth(Vector3 move) => SmoothDirection(MathUtils.Direction(move));
}
