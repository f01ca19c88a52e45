namespace Movra.Game;

// Shows arrows at buildings of the city and at positions on the world map.
public static partial class ArrowManager
{
    /// <summary>The building slot of the tavern. The sign that the player can tap there is named "free".</summary>
    private const string TavernSlot = "6";

    /// <summary>
    /// Points at a building of the city. If the building is under construction and has no sign to tap, points at its
    /// entry in the main screen's list of running work instead.
    /// </summary>
    public static void ShowArrowByBuildIds(string idu, bool clickFreeBuildingBtn)
    {
        if (GlobalManager.main_actor?.FindZubCityController() is not { cityRoot: { } root } city)
            return;
        // Points at the sign above the building if there is one, because trained soldiers can only be collected by
        // tapping the sign.
        if (UIZhuCheng.ElementOf(idu)
            ?.FindDeep(idu == TavernSlot ? "free" : "FinishTipBg") is { ActiveInHierarchy: true } sign)
        {
            ShowArrowAtObj(sign, ArrowDirection.BUTTOM, "", 0, null);
        }
        else if (city.TryGetBuildOnUpgradeQueenData(idu) is not null)
        {
            FireEvent(CommonEventName.Show_Queue_Item_Arrow, "type", (int)XQueueItemBase.QueueItemType.Building,
                "isShow", true, "idu", idu);
        }
        else if (root.FindDeep("building/" + idu.Replace('.', '/')) is { } slot)
        {
            ShowArrowAtPos(slot, slot.Find("pos_city_menu")?.Transform.LocalPosition ?? Vector3.Zero,
                ArrowDirection.BUTTOM, "", 0, null);
            // Hides the main screen's list of running work if it covers this slot.
            if (ConfigManager.GetConfig("kelda_rule")?.GetStringList("pos_id").Contains(idu) == true)
                HideMainViewQueue();
        }
    }

    public static void ShowArrowByIsland(SceneObject? island) =>
        ShowArrowAtObj(island, ArrowDirection.BUTTOM, "", 0, null);

    /// <summary>Points at a cell of the world map if the map is open.</summary>
    public static void ShowArrowOnWorldMapByPos(Vector2 pos)
    {
        if (UIMgr.instance.GetUI("WorldMapUI")?.FindSubObjectRecursive("mapnode") is { } map)
        {
            ShowArrowAtPos(
                map, new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos((int)pos.X, (int)pos.Y), 0),
                ArrowDirection.BUTTOM, "", 0, null);
        }
    }

    /// <summary>Shows an arrow at the research entry in the main screen's list of running work.</summary>
    public static void ShowArrowByTechId(string techId) =>
        FireEvent(CommonEventName.Show_Queue_Item_Arrow, "type", (int)XQueueItemBase.QueueItemType.Tech, "techId",
            techId);

    public static void HideMainViewQueue() => FireEvent(CommonEventName.Show_MainUI_Queue_View, "isShow", false);

    private static void FireEvent(string name, params ReadOnlySpan<object?> values) =>
        GlobalManager.main_actor?.FireEvent(name, JsonTree.Create(values));
}
