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
}
