namespace Movra.Game;

/// <summary>Follows a target.</summary>
public class CharacterObstacleAvoidance : WalkingAvoider
{
    public SceneObject? target;

    protected override void OnFrame()
    {
        if (target == null)
            Log.Error("Destination target not assign.");
        else
            Walk(IsAt(target.GetPosition()) ? Vector3.Zero : Smooth(Toward(target.GetPosition())));
    }

    protected virtual Vector3 Smooth(Vector3 move) => Averaged(MathUtils.Direction(move));
}
