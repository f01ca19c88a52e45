namespace Movra.Game;

/// <summary>Moves a replayed unit along a line.</summary>
public sealed class LineController : ReplayMotion
{
    public void Move(IEnumerable<Vector3> points, float duration, float delay) =>
        MoveThrough(points, duration).Delay(delay);
}
