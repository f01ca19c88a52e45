namespace Movra.Game;

/// <summary>
/// Upgrades the buildings inside the walls that have a special function, such as the embassy or the forge.
/// </summary>
public class UIFunctionBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "FunctionBuildingInfoUI";

    public UIFunctionBuildingInfo() => m_ui_name = Screen;

    public static void Show(string slotId) => OpenFocused(Screen, slotId);
}
