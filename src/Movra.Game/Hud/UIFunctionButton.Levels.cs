namespace Movra.Game;

/// <summary>The ways into the campaign and to the islands.</summary>
public partial class UIFunctionButton
{
    private const int FromWorld = 3;

    /// <summary>Goes to the next island battle; the lord's screen tells more where there is none.</summary>
    public static void EnterLevel()
    {
        var level = ConfigManager.GetConfig("city_level", GlobalManager.main_actor!.GetCTOController()!.CurLevel)?.GetSubJsonTree("1");
        if (level?.GetInt("enterType") != 1)
            Open("LORD");
        else if (UIMain.inWorld)
            UIMain.ReturnToCity(() => ShowIsland(level.GetString("island"), evenWhilePending: true));
        else
            ShowIsland(level.GetString("island"), evenWhilePending: false);
    }

    private static void ShowIsland(string island, bool evenWhilePending)
    {
        if (CTOMapController.GetMapIduObj(island) is not { } place)
            Open("LORD");
        else if (evenWhilePending || CTOMapDataController.instance is not { WaitingIsland: > 0 })
            GlobalManager.cameraController.GotoState("City", true, false, JsonTree.Create(
                "to", ConfigManager.GetConfig("scene_camera", "zhucheng"), "reset", false,
                "target", place.FindSubObject("mapIdu_other/fireBtnPoint"), "canDrag", true));
    }

    private static void OpenCampaign()
    {
        if (GlobalManager.main_actor!.GetMainlineController()!.GetLatestChapter() is not { } latest)
            return;
        var (id, chapter) = (latest.GetString("id"), latest.GetSubJsonTree("chapter"));
        UIMain.Open("LevelUI", "chapter_id", id, "chapter_index", chapter?.GetInt("index") ?? 0,
            "chapter_name", Localization.Get("chapter_name_" + id),
            "dungeonView", chapter, "enterType", UIMgr.instance.IsUIActive("WorldMapUI") ? FromWorld : 0);
    }
}
