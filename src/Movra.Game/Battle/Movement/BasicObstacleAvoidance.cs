namespace Movra.Game;

/// <summary>Steers a battle unit around the others while it follows one.</summary>
public sealed class BasicObstacleAvoidance : Avoider
{
    /// <summary>
    /// So near to its goal it goes straight: those who crowd around it would push harder than it draws.
    /// </summary>
    private const float AtHand = 2;

    public SceneObject? target;

    public void SetTarget(SceneObject? target) => this.target = target;

    /// <param name="move">The whole way that is left: the farther the goal, the less the obstacles count.</param>
    public void UpdateMove(Vector3 move, float moveSpeed)
    {
        if (target == null)
            return;
        if (Object.GetComponent<Body>() is not { } body)
        {
            Log.Error($"{Object.Path} has no body to steer");
            return;
        }
        body.Velocity = Averaged(MathUtils.Direction((move.Length() < AtHand ? move : Pushed(move)) with { Y = 0 }))
            * moveSpeed;
        Transform.LookAt(target.GetPosition() with { Y = Transform.Position.Y });
    }
}
