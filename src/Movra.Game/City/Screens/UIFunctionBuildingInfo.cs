namespace Movra.Game;

/// <summary>Raises the halls within the walls.</summary>
public class UIFunctionBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "FunctionBuildingInfoUI";

    public UIFunctionBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu)
    {
        GlobalManager.cameraController.OnFocusBuildingTop(build_idu, true);
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("build_idu", build_idu));
    }
}
