namespace Movra.Game;

/// <summary>Upgrades the functional buildings inside the walls, such as the embassy or the forge.</summary>
public class UIFunctionBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "FunctionBuildingInfoUI";

    public UIFunctionBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => OpenFocused(Screen, build_idu);
}
