namespace Movra.Game;

/// <summary>Steers a battle unit around obstacles while it follows a target.</summary>
public sealed class BasicObstacleAvoidance : Avoider
{
    /// <summary>
    /// Within this distance of its goal the unit ignores obstacles. Otherwise the crowd around the goal would push it
    /// away.
    /// </summary>
    private const float StraightDistance = 2;

    public SceneObject? target;

    public void SetTarget(SceneObject? target) => this.target = target;

    /// <param name="offset">The vector to the goal, not normalised: the farther the goal, the less the obstacles
    /// count.</param>
    public void UpdateMove(Vector3 offset, float moveSpeed)
    {
        if (target == null)
            return;
        if (Object.GetComponent<Body>() is not { } body)
        {
            Log.Error($"{Object.Path} has no body to steer");
            return;
        }
        body.Velocity = SmoothDirection(
            MathUtils.Direction((offset.Length() < StraightDistance ? offset : AvoidObstacles(offset)) with { Y = 0 }))
            * moveSpeed;
        Transform.LookAt(target.GetPosition() with { Y = Transform.Position.Y });
    }
}
