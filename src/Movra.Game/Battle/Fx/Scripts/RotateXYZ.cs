namespace Movra.Game;

/// <summary>Turns about its own axes, in degrees a second.</summary>
public sealed class RotateXYZ : Component
{
    public float XSpeed;
    public float YSpeed;
    public float ZSpeed;

    protected override void OnFrame() => Transform.Rotate(new Vector3(XSpeed, YSpeed, ZSpeed) * Time.Delta);
}
