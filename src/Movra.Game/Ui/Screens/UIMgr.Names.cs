namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>Overlays that never count as the current screen and that the back key doesn't close.</summary>
    private static readonly string[] s_overlays =
        ["NetworkLoadingUI", "SceneLoadingUI", "CloudLoadingUI", "ScreenMaskUI", "AutoHiddenMessageUI", "TaskRewardUI",
            "HorseRaceLampUI"];

    /// <summary>
    /// Main screens and overlays. They don't count as open screens, except the loading screens, which are counted
    /// separately.
    /// </summary>
    private static readonly string[] s_mainScreensAndOverlays =
        ["UIMainUI", "MainCityUI", UIZhuCheng.Screen, UICityMenu.Screen, "WorldMapUI", "null", .. s_overlays];

    private static readonly string[] s_loadingScreens = ["SceneLoadingUI", "NetworkLoadingUI", "CloudLoadingUI"];

    private static readonly string[] s_closableWithoutPlayer =
        ["MessageBox", "CloudLoadingUI", "SceneLoadingUI", "UpdateUI", "PlatformLoginUI", "NetworkLoadingUI", "LogoUI"];

    /// <summary>
    /// Whether a screen can be closed now. Most screens can only be closed while a player is signed in.
    /// </summary>
    public bool CheckUICanCallClose(string name) =>
        s_closableWithoutPlayer.Contains(name) || GlobalManager.main_actor != null;

    internal static bool IsOverlay(string name) => s_overlays.Contains(name);

    /// <summary>
    /// Whether a screen is a main screen, an overlay or a floating notice. These don't count as windows in front of the
    /// main screen. For example, the tutorial's arrow stays when they open.
    /// </summary>
    internal static bool IsMainScreenOrOverlay(string name) =>
        s_mainScreensAndOverlays.Contains(name) || name == "FlowTipUI";
}
