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

    /// <summary>Looks at the top of a building of the city.</summary>
    /// <param name="hideMainUI">Makes the main screen almost invisible meanwhile.</param>
    public void OnFocusBuildingTop(string build_idu, bool hideMainUI)
    {
        if (GlobalManager.main_actor!.GetZubCityController()!.cityRoot != null)
            ZhuChengCityController.MoveToBuildIdu(build_idu, null, true);
        if (hideMainUI)
            ScreenshotsManager.HideMainUI();
    }

    public bool CanExcuteNextAction { get; set; } = true;

    public static JsonTree? Row(string name) => ConfigManager.GetConfig("scene_camera", name);

    public void GotoState(string name, JsonTree cfg) => GotoState(name, false, true, cfg);
}
