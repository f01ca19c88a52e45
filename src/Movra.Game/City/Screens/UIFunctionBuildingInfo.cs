namespace Movra.Game;

/// <summary>Raises the halls within the walls.</summary>
public class UIFunctionBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "FunctionBuildingInfoUI";

    public UIFunctionBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => OpenFocused(Screen, build_idu);
}
