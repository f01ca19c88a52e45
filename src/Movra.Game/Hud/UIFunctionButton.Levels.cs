namespace Movra.Game;

// The entrances to the campaign and to the island battles.
public partial class UIFunctionButton
{
    /// <summary>Moves the view to the island of the next battle. If there is none, opens the lord's screen.</summary>
    public static void EnterLevel()
    {
        var level = ConfigManager.GetConfig("city_level", GlobalManager.main_actor!.GetCTOController().CurLevel)
            ?.GetSubJsonTree("1");
        if (level?.GetInt("enterType") != 1)
            Open("LORD");
        else if (UIMain.inWorld)
            UIMain.ReturnToCity(() => ShowIsland(level.GetString("island"), evenDuringAnimation: true));
        else
            ShowIsland(level.GetString("island"), evenDuringAnimation: false);
    }

    private static void ShowIsland(string island, bool evenDuringAnimation)
    {
        if (CTOMapController.Current?.GetMapIduObj(island) is not { } islandObject)
            Open("LORD");
        else if (evenDuringAnimation
            || CTOMapDataController.instance is { nextMergeIslandIdu: <= 0, nextSeparateIslandIdu: <= 0 })
            GlobalManager.cameraController.GotoState("City", true, false, JsonTree.Create(
                "to", ConfigManager.GetConfig("scene_camera", "zhucheng"), "reset", false,
                "target", islandObject.FindSubObject("mapIdu_other/fireBtnPoint"), "canDrag", true));
    }

    private static void OpenCampaign() => UILevel.Show();
}
