namespace Movra.Game;

/// <summary>
/// The scene of the augmented-reality view. While it exists, the device's camera runs and the controls are shown.
/// </summary>
public sealed class ARStage : XSmartBehaviour
{
    private const string Service = "CameraView";

    protected override void OnStart()
    {
        base.OnStart();
        DeviceInfo.Current.Services.Call(Service, "open");
        UIARCapture.Show();
    }

    protected override void OnDestroyed()
    {
        if (isStarted)
            DeviceInfo.Current.Services.Call(Service, "close");
        base.OnDestroyed();
    }
}
