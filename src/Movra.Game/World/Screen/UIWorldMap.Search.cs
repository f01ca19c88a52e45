namespace Movra.Game;

// The ways from other screens to the search.
public sealed partial class UIWorldMap
{
    /// <param name="type">A type of <see cref="EnumKingdom"/>: resources or monsters.</param>
    /// <param name="lv">0 for the usual one.</param>
    public static void openSearchRes(int type, int lv, string? resId)
    {
        if (!UIMain.inWorld)
            Show(null);
        openSearchResView(type, lv, resId, 0.5f);
    }

    /// <summary>As <see cref="openSearchRes"/>, around the player's castle.</summary>
    public static void openSearchResByCloud(int type, int lv, string? resId, Action? cb)
    {
        var isThere = UIMgr.instance.IsUIActive(Screen);
        ShowAndMove(PlayerInfo.x, PlayerInfo.y, true, 0, isThere ? null : Search, null, true);
        if (isThere)
            Search();

        void Search()
        {
            openSearchResView(type, lv, resId, 0.2f);
            cb?.Invoke();
        }
    }

    /// <summary>The field nearest to the castle where the player can do the task that he follows.</summary>
    public static JsonTree? FindTaskField() =>
        TaskManager.instance.waitTask is { } task && task.Is(TASK_SUB_TYPE.Collection_Res)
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
