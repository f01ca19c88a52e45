namespace Movra.Game;

// Speed-up items, and the price of time and resources in diamonds.
public partial class ZubItemController
{
    /// <summary>
    /// How many seconds the last speed-up item may waste. If it would waste more, one item less is recommended.
    /// </summary>
    private const int MaxWastedSeconds = 599;

    /// <summary>Uses items to speed up a construction, training, repair or forging.</summary>
    /// <param name="isDiamond">2 to buy missing items with diamonds.</param>
    /// <param name="target">What to speed up: a building slot, "train", "repair" or "forging".</param>
    /// <param name="cxt">If this is "building_upgrade", the request also contains the number of the building
    /// queue.</param>
    /// <param name="type">The type that the event "building_use_item" reports to the screens.</param>
    public void UseSpeedItems(string itemId, int itemNum, int isDiamond, string target, string cxt,
        UIEventCallback? cb, int type)
    {
        var form = JsonTree.Create("itemId", itemId, "itemNum", itemNum, "isDiamond", isDiamond, "object", target);
        if (cxt == "building_upgrade")
            form["queue"] = City.GetBuildQueue(target);
        var hallows = Object.GetHallowrController();
        if (hallows.FreeItemId == itemId)
            form["hallowsId"] = hallows.CheckCanUseHallowFreeSpectialEffect();
        Request("ItemAction.useAllItem", form, reply =>
        {
            cb?.Invoke(reply);
            NotifyNewEndTime(target, type, reply.GetInt("extra.endTime"));
        });
    }

    /// <summary>Uses items to speed up a construction or research.</summary>
    /// <param name="type">1 for a construction, 7 for research.</param>
    /// <param name="speedType">The type that the event "building_use_item" reports to the screens.</param>
    public void UseBuildingSpeedItems(string slotId, string item_id, int num_item, int type, UIEventCallback? cb,
        int speedType)
    {
        var (queue, hallowController) = (City.GetBuildQueueData(slotId), Object.GetHallowrController());
        var request = JsonTree.Create(
            "build_idu", slotId, "item_id", item_id, "num_item", num_item, "type", type,
            "queue", queue?.GetInt("queue") ?? 0, "endTime", queue?.GetInt("time") ?? 0);
        var hallowId = hallowController.FreeItemId == item_id
            ? hallowController.CheckCanUseHallowFreeSpectialEffect() : null;
        if (hallowId is not null)
            request["hallowsId"] = hallowId;
        GlobalManager.requestMgr.Request("BuildingAction.buildUseItem", request, (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                if (hallowId is not null)
                    hallowController.SetHallowNextUseTime(hallowId,
                        Now + (ConfigManager.GetConfig("hallows", hallowId)?.GetInt("cd") ?? 0));
                // The server may have used fewer items than requested, because it skips items that no longer save time.
                var usedCount = reply.GetInt("num_item", num_item);
                // The lord's relic ("hallow") provides one of the items for free, so this item isn't removed from the
                // bag.
                RemoveItemData(item_id, hallowId is null ? usedCount : usedCount - 1);
                cb?.Invoke(reply);
                NotifyNewEndTime(slotId, speedType, reply.GetInt("end_time"));
            }
            else if (status == "msg_use_failed")
            {
                cb?.Invoke(JsonTree.Create("end_time", Now));
                UIMgr.instance.ShowMessage(Localization.Get(status));
                NotifyNewEndTime(slotId, speedType, Now);
            }
        }, isHandleError: true);
    }

    /// <summary>
    /// Returns how many items to use to save a number of seconds, at most as many as the player owns. The last item is
    /// left out if it would waste more than <see cref="MaxWastedSeconds"/>.
    /// </summary>
    public static int GetAdciseUseSpeedItemCount(int secondsToSave, int secondsPerItem, int ownedCount)
    {
        var count = (int)MathF.Ceiling((float)secondsToSave / secondsPerItem);
        if (ownedCount < count)
            return ownedCount;
        return (long)count * secondsPerItem - secondsToSave > MaxWastedSeconds ? count - 1 : count;
    }

    /// <summary>
    /// Returns the price in diamonds of an amount of a resource, or of a number of seconds if the id is "T".
    /// </summary>
    public int GetNeedDiamond(string id, int num) =>
        ConfigManager.GetConfig("f_res_buy", id) is { } row
            ? (int)PriceRule.CalculatePriceInDiamonds(num, column => row.GetDouble(column))
            : 0;

    /// <summary>
    /// Puts out the fire at the wall. If the player doesn't have the item, its price is paid in diamonds.
    /// </summary>
    public void UseFireSandItem(int itemNum, string itemId, UIEventCallback? cb)
    {
        if (GetItemCount(itemId) < 1 && !Shortage.CheckAffordable("D", City.ItemIdGetItemSell(itemId), "msg_code_2"))
            return;
        Request("ItemAction.useAllItem", JsonTree.Create("isDiamond", 2, "itemNum", itemNum, "itemId", itemId), reply =>
        {
            if (cb is null)
                return;
            RemoveWallInfoData();
            cb(reply);
            UIMgr.instance.OnEvent("CastleWallRepairUI", "UpdateUI");
            UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
            City.WallView(static _ => UIMgr.instance.OnEvent("UIMainUI", "UpdateQueueList"));
        });
    }

    /// <summary>Marks the fire at the wall as put out in the property store.</summary>
    public void RemoveWallInfoData()
    {
        var wall = City.Wall_data?.GetSubJsonTree("wall_info") ?? new JsonTree();
        (wall["fire_time"], wall["fire_type"]) = (0, 0);
        Store.UpdatePropertySet(new JsonTree { ["wall_data.wall_info"] = wall });
    }

    private static void NotifyNewEndTime(string target, int type, int endTime) =>
        UIMgr.instance.eventService.FireEvent("building_use_item",
            JsonTree.Create("obj", target, "type", type, "time", endTime));
}
