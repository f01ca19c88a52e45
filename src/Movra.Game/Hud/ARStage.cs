namespace Movra.Game;

/// <summary>
/// The scene of the augmented-reality view. It opens the controls, and keeps the device's camera on until the scene is
/// closed.
/// </summary>
public sealed class ARStage : XSmartBehaviour
{
    private const string CameraService = "CameraView";

    protected override void OnStart()
    {
        base.OnStart();
        DeviceInfo.Current.Services.Call(CameraService, "open");
        UIARCapture.Show();
    }

    protected override void OnDestroyed()
    {
        if (isStarted)
            DeviceInfo.Current.Services.Call(CameraService, "close");
        base.OnDestroyed();
    }
}
