namespace Movra.Game;

/// <summary>Starts to shake the camera and ends at once. The camera completes the shake by itself.</summary>
public sealed class ScreenShakeFxEffect : FxEffect
{
    protected override void OnInit()
    {
        if (HasGraphics && GlobalManager.mainCamera != null)
            GlobalManager.cameraController.GotoState(
                "Shake", false, true,
                JsonTree.Create("intensity", m_prop.GetObject("intensity"), "keep_time", keep_time));
        OnPlayOver();
    }
}
