namespace Movra.Game;

// Methods with which other screens open the search for monsters and resources.
public sealed partial class UIWorldMap
{
    /// <param name="type"><see cref="EnumKingdom.TYPE_RES"/> or <see cref="EnumKingdom.TYPE_MONSTER"/>.</param>
    /// <param name="lv">The level to search for. 0 means level 1 for resources, and the highest level that the player
    /// can hunt for monsters.</param>
    public static void openSearchRes(int type, int lv, string? resId)
    {
        if (!UIMain.inWorld || PlayerInfo.isCrossServer)
            Show(null);
        openSearchResView(type, lv, resId, 0.5f);
    }

    /// <summary>
    /// Moves the map to the player's castle, opening the map if necessary, and opens the search there.
    /// </summary>
    public static void openSearchResByCloud(int type, int lv, string? resId, Action? cb)
    {
        var isMapOpen = UIMgr.instance.IsUIActive(Screen);
        ShowAndMove(PlayerInfo.x, PlayerInfo.y, true, PlayerInfo.k_lord, isMapOpen ? null : Search, null, true);
        if (isMapOpen)
            Search();

        void Search()
        {
            openSearchResView(type, lv, resId, 0.2f);
            cb?.Invoke();
        }
    }

    /// <summary>
    /// Returns the nearest field with the resource that the player's current task requires; null if there is no such
    /// task or field.
    /// </summary>
    public static JsonTree? FindTaskField() =>
        TaskManager.instance.waitTask is { } task && task.IsOfType(TASK_SUB_TYPE.Collection_Res)
            ? World.FindNearestRes(EnumKingdom.TYPE_RES,
                Enum.TryParse<ResType>(task.target, out var kind) ? kind : ResType.ALL, null, 0, false)
            : null;

    public static void openSearchResView(int type, int lv, string? resId, float delayTime)
    {
        if (!Features.CheckFeatureIsUnlock("SEARCH"))
            return;
        isLedToSearch = true;
        if (lv == 0)
            lv = type == EnumKingdom.TYPE_MONSTER ? Player.GetPropController().GetInt("monster_lock_lv", 1) : 1;
        GlobalManager.instance.DelayCall(delayTime,
            _ => UISearchResPanel.Show(type, lv, resId == "res" ? null : resId, false, null),
            "Error From UIWorldMap.openSearchRes, ");
    }
}
