namespace Movra.Game;

/// <summary>Follows a target and steers around obstacles at constant speed.</summary>
public sealed class CharacterObstacleAvoidanceAgent : CharacterObstacleAvoidance
{
    public float agentSpeed = 3;

    protected override void OnStarted() => Object.CheckAddComponent<CharacterMover>().speed = agentSpeed;

    protected override Vector3 Smooth(Vector3 move) => MathUtils.Direction(SmoothDirection(move) with { Y = 0 });
}
