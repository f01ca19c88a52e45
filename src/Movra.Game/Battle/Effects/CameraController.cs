namespace Movra.Game;

/// <summary>Leads the main camera.</summary>
public class CameraController : XSmartBehaviour
{
    /// <summary>A screen that wants the scene blurred opens.</summary>
    public void StartBlur()
    {
    }

    public void StopBlur()
    {
    }

    /// <summary>Leads the camera in another way, such as "City".</summary>
    public void GotoState(string name, bool restartSame = false, bool pauseCurrent = false, JsonTree? cfg = null)
    {
    }
}
