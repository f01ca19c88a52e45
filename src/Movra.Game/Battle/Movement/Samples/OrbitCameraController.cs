namespace Movra.Game;

/// <summary>A camera that stays where it is and turns towards its target.</summary>
public sealed class OrbitCameraController : BaseCamera
{
    /// <summary>Whether the camera stops turning towards its target.</summary>
    public bool disableInput { get; set; }

    protected override void UpdateView(Vector3 point)
    {
        if (!disableInput)
            Transform.LookAt(point, Target!.Transform.Up);
    }
}
