namespace Movra.Game;

/// <summary>Rotates its object about the object's own axes. Speeds are in degrees per second.</summary>
public sealed class RotateXYZ : Component
{
    public float XSpeed;
    public float YSpeed;
    public float ZSpeed;

    protected override void OnFrame() => Transform.Rotate(new Vector3(XSpeed, YSpeed, ZSpeed) * Time.Delta);
}
