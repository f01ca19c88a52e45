namespace Movra.Game;

/// <summary>Shakes the camera, which goes on by itself.</summary>
public sealed class ScreenShakeFxEffect : FxEffect
{
    protected override void OnInit()
    {
        if (IsShown && GlobalManager.mainCamera != null)
            GlobalManager.cameraController.GotoState(
                "Shake", false, true,
                JsonTree.Create("intensity", m_prop.GetObject("intensity"), "keep_time", keep_time));
        OnPlayOver();
    }
}
