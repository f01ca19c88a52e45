namespace Movra.Game;

// Changes of the bag that the server reports, and the animations that show gained items.
public partial class ZubItemController
{
    /// <summary>Requests the whole bag and stores it.</summary>
    public void GetBagView(UIEventCallback? cb) => Request("ItemAction.bagView", new JsonTree(), reply =>
    {
        Store.UpdatePropertySet(new JsonTree { ["bagView"] = reply });
        UpdateHeroEquip(reply.GetSubJsonTree("hero_equip_new"));
        cb?.Invoke(reply);
    });

    /// <summary>
    /// Shows gained items flying into the bag. Doesn't add them to the bag, because the property store already contains
    /// them.
    /// </summary>
    public void FlowAddItem(List<JsonTree>? syncItemCfgList, StdCallbackFunc? cb = null)
    {
        if (GetGains(syncItemCfgList) is { IsEmpty: false } gains)
            UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, cb);
    }

    /// <summary>
    /// Shows gained items flying to a point on the screen. Doesn't add them to the bag, because the property store
    /// already contains them.
    /// </summary>
    public void FlowAddItemToPosition(List<JsonTree>? syncItemCfgList, Vector3 pos, StdCallbackFunc? cb = null)
    {
        if (GetGains(syncItemCfgList) is { IsEmpty: false } gains)
            UITaskReward.ShowGetRewardsFlowToPosition(gains, pos, null, cb);
    }

    /// <summary>Shows an item rising from the middle of the window.</summary>
    public void FlowItem(string itemId, int itemCount) =>
        UIFlowTip.FlowItem(Vector3.Zero, JsonTree.Create("itemId", itemId, "count", itemCount));

    /// <summary>Returns the gains from a list of item changes, as counts by item id. Losses are left out.</summary>
    public static JsonTree GetGains(List<JsonTree>? syncItem)
    {
        var gains = new JsonTree();
        foreach (var change in syncItem ?? [])
            if (change.GetInt("diff") is > 0 and var diff)
                gains.AddInt(change.GetString("itemId"), diff);
        return gains;
    }

    private void OnItemDataSync(XEvent e)
    {
        Object.GetZubPropController().UpdatePropertySet(e.ps, "1083");
        Object.GetZubPropController().ApplyProgress(e.ps);
    }

    /// <summary>Called when the server has delivered a purchase.</summary>
    private void OnSyncPayItemDataSync(XEvent e)
    {
        if (JsonTree.ParseReceived(e.ps.GetString("msg"))?.GetSubJsonTree("info") is not { } info)
            return;
        ShowNewHeroMessages(info);
        Object.GetZubPropController().UpdatePropertySet(info, "1116");
        if (ZubShopController.NeedPopupReward)
            FlowAddItem(info.GetSubJsonTreeList("syncItem"));
    }

    private static void ShowNewHeroMessages(JsonTree info)
    {
        ShowNewHeroMessages(info.GetSubJsonTreeList("resItem"));
        ShowNewHeroMessages(info.GetSubJsonTreeList("syncItem"));
    }

    private static void ShowNewHeroMessages(List<JsonTree> changes)
    {
        foreach (var hero in changes.Select(change => change.GetSubJsonTree("newHeroInfo")).OfType<JsonTree>())
        {
            var row = ConfigManager.GetConfig("hero", hero.GetString("id")) ?? JsonTree.Empty;
            var quality = hero.GetInt("quality", 1);
            var fragmentsNeeded = ConfigManager.GetConfig("hero_star")
                ?.GetString($"{row.GetString("grade")}.{quality}.{hero.GetInt("star")}.stone_num");
            UIMgr.instance.ShowMessage(FormatText(
                "system_notice73", Localization.Get(row.GetString("name")),
                Localization.Get($"hero_quality_{quality}"), fragmentsNeeded));
        }
    }
}
