namespace Movra.Game;

/// <summary>The map of the world.</summary>
public static class UIWorldMap
{
    /// <summary>Opens the map at a place, behind clouds.</summary>
    /// <param name="k">The kingdom; 0 for the one that the player looks at.</param>
    /// <param name="needMergeExit">A kingdom that has been merged into another is refused.</param>
    public static void ShowAndMove(
        int posx, int posy, bool isShowArrowToPos, int k, Action? cloudEndcb, string? buildId, bool needMergeExit)
    {
        if (k != 0 && needMergeExit && GlobalManager.main_actor?.GetComponent<ServerListController>()?.BeMerged(k) == true)
        {
            UIMgr.instance.ShowMessage("msg_combination_K", true);
            return;
        }
        UICloudLoading.Show(true, _ =>
        {
            UIMgr.instance.ShowUI("WorldMapUI", JsonTree.Create(
                "move", true, "posx", posx, "posy", posy, "isShowArrow", isShowArrowToPos, "buildId", buildId, "k", k));
            cloudEndcb?.Invoke();
        });
    }
}
