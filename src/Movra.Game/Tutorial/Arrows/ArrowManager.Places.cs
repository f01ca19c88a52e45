namespace Movra.Game;

/// <summary>Arrows at places of the city and the world.</summary>
public static partial class ArrowManager
{
    /// <summary>The slot whose sign "free" is what the player should touch.</summary>
    private const string TavernSlot = "6";

    /// <summary>Points at a building of the city, or at its cell on the main screen while it is being raised.</summary>
    public static void ShowArrowByBuildIds(string idu, bool clickFreeBuildingBtn)
    {
        if (GlobalManager.main_actor?.FindZubCityController() is not { cityRoot: { } root } city)
            return;
        // Soldiers who are ready only come for a tap on their sign.
        if (UIZhuCheng.ElementOf(idu)
            ?.FindDeep(idu == TavernSlot ? "free" : "FinishTipBg") is { ActiveInHierarchy: true } sign)
        {
            ShowArrowAtObj(sign, ArrowDirection.BUTTOM, "", 0, null);
        }
        else if (city.TryGetBuildOnUpgradeQueenData(idu) is not null)
        {
            Tell(CommonEventName.Show_Queue_Item_Arrow, "type", (int)XQueueItemBase.QueueItemType.Building, "isShow",
                true, "idu", idu);
        }
        else if (root.FindDeep("building/" + idu.Replace('.', '/')) is { } slot)
        {
            ShowArrowAtPos(slot, slot.Find("pos_city_menu")?.Transform.LocalPosition ?? Vector3.Zero,
                ArrowDirection.BUTTOM, "", 0, null);
            // These slots lie behind the list of running work.
            if (ConfigManager.GetConfig("kelda_rule")?.GetStringList("pos_id").Contains(idu) == true)
                HideMainViewQueue();
        }
    }

    public static void ShowArrowByIsland(SceneObject? island) =>
        ShowArrowAtObj(island, ArrowDirection.BUTTOM, "", 0, null);

    /// <summary>Points at a cell of the world map, if that is open.</summary>
    public static void ShowArrowOnWorldMapByPos(Vector2 pos)
    {
        if (UIMgr.instance.GetUI("WorldMapUI")?.FindSubObjectRecursive("mapnode") is { } map)
        {
            ShowArrowAtPos(
                map, new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos((int)pos.X, (int)pos.Y), 0),
                ArrowDirection.BUTTOM, "", 0, null);
        }
    }

    /// <summary>Lets the main screen's cell of the institute point at itself.</summary>
    public static void ShowArrowByTechId(string techId) =>
        Tell(CommonEventName.Show_Queue_Item_Arrow, "type", (int)XQueueItemBase.QueueItemType.Tech, "techId", techId);

    public static void HideMainViewQueue() => Tell(CommonEventName.Show_MainUI_Queue_View, "isShow", false);

    private static void Tell(string name, params ReadOnlySpan<object?> values) =>
        GlobalManager.main_actor?.FireEvent(name, JsonTree.Create(values));
}
