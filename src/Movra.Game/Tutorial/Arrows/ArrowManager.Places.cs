namespace Movra.Game;

// Shows arrows at buildings of the city and at positions on the world map.
public static partial class ArrowManager
{
    /// <summary>The building slot of the tavern. The sign that the player can tap there is named "free".</summary>
    private const string TavernSlot = "6";

    /// <summary>
    /// Points at a building of the city. If the building is under construction and has no sign to tap, points at its
    /// entry in the main screen's list of constructions and research instead.
    /// </summary>
    public static void ShowArrowByBuildIds(string slotId, bool clickFreeBuildingBtn)
    {
        if (GlobalManager.main_actor?.FindZubCityController() is not { cityRoot: { } cityRoot } cityController)
            return;
        // Points at the sign above the building if there is one, because trained soldiers can only be collected by
        // tapping the sign.
        if (UIZhuCheng.FindSlotSigns(slotId)
            ?.FindDeep(slotId == TavernSlot ? "free" : "FinishTipBg") is { ActiveInHierarchy: true } sign)
        {
            ShowArrowAtObj(sign, ArrowDirection.BUTTOM, "", 0, null);
        }
        else if (cityController.TryGetBuildOnUpgradeQueenData(slotId) is not null)
        {
            FireEvent(CommonEventName.Show_Queue_Item_Arrow, "type", (int)XQueueItemBase.QueueItemType.Building,
                "isShow", true, "idu", slotId);
        }
        else if (cityRoot.FindDeep("building/" + slotId.Replace('.', '/')) is { } slot)
        {
            ShowArrowAtPos(slot, slot.Find("pos_city_menu")?.Transform.LocalPosition ?? Vector3.Zero,
                ArrowDirection.BUTTOM, "", 0, null);
            // Hides the main screen's list of constructions and research if it covers this slot.
            if (ConfigManager.GetConfig("kelda_rule")?.GetStringList("pos_id").Contains(slotId) == true)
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

    /// <summary>Points at the research in the main screen's list of constructions and research.</summary>
    public static void ShowArrowByTechId(string techId) =>
        FireEvent(CommonEventName.Show_Queue_Item_Arrow, "type", (int)XQueueItemBase.QueueItemType.Tech, "techId",
            techId);

    public static void HideMainViewQueue() => FireEvent(CommonEventName.Show_MainUI_Queue_View, "isShow", false);

    private static void FireEvent(string name, params ReadOnlySpan<object?> values) =>
        GlobalManager.main_actor?.FireEvent(name, JsonTree.Create(values));
}
