namespace Movra.Game;

/// <summary>Turns after its target.</summary>
public sealed class OrbitCameraController : BaseCamera
{
    public bool disableInput { get; set; }

    protected override void Show(Vector3 point)
    {
        if (!disableInput)
            Transform.LookAt(point, Target!.Transform.Up);
    }
}
