namespace Movra.Game;

// Items that shorten work, and the price of time in diamonds.
public partial class ZubItemController
{
    /// <summary>
    /// The seconds of the last item that may be wasted. If more would be, one item less is recommended.
    /// </summary>
    private const int MaxWastedSeconds = 599;

    /// <summary>Uses items to speed up the work at a place in the city.</summary>
    /// <param name="isDiamond">With 2, diamonds buy the missing items.</param>
    /// <param name="build_idu">A building slot, or "train", "repair" or "forging".</param>
    /// <param name="cxt">With "building_upgrade", the request also names the building queue.</param>
    /// <param name="type">The kind of work that the event "building_use_item" reports to the screens.</param>
    public void UseSpeedItems(string itemId, int itemNum, int isDiamond, string build_idu, string cxt,
        UIEventCallback? cb, int type)
    {
        var form = JsonTree.Create("itemId", itemId, "itemNum", itemNum, "isDiamond", isDiamond, "object", build_idu);
        if (cxt == "building_upgrade")
            form["queue"] = City.GetBuildQueue(build_idu);
        Request("ItemAction.useAllItem", form, reply =>
        {
            cb?.Invoke(reply);
            NotifyNewEndTime(build_idu, type, reply.GetInt("extra.endTime"));
        });
    }

    /// <summary>Uses items to speed up a construction or research.</summary>
    /// <param name="type">1 for a construction, 7 for research.</param>
    /// <param name="speedType">The kind of work that the event "building_use_item" reports to the screens.</param>
    public void UseBuildingSpeedItems(string build_idu, string item_id, int num_item, int type, UIEventCallback? cb,
        int speedType)
    {
        var (queue, hallows) = (City.GetBuildQueueData(build_idu), Object.GetHallowrController());
        var request = JsonTree.Create(
            "build_idu", build_idu, "item_id", item_id, "num_item", num_item, "type", type,
            "queue", queue?.GetInt("queue") ?? 0, "endTime", queue?.GetInt("time") ?? 0);
        var hallow = hallows.FreeItem == item_id ? hallows.CheckCanUseHallowFreeSpectialEffect() : null;
        if (hallow is not null)
            request["hallowsId"] = hallow;
        GlobalManager.requestMgr.Request("BuildingAction.buildUseItem", request, (_, _, error, reply) =>
        {
            if (error == "ok")
            {
                if (hallow is not null)
                    hallows.SetHallowNextUseTime(hallow,
                        Now + (ConfigManager.GetConfig("hallows", hallow)?.GetInt("cd") ?? 0));
                // If the request arrives late, the server only uses up as many items as still save time.
                var taken = reply.GetInt("num_item", num_item);
                // The item that the hallow provides for free was never in the bag.
                RemoveItemData(item_id, hallow is null ? taken : taken - 1);
                cb?.Invoke(reply);
                NotifyNewEndTime(build_idu, speedType, reply.GetInt("end_time"));
            }
            else if (error == "msg_use_failed")
            {
                cb?.Invoke(JsonTree.Create("end_time", Now));
                UIMgr.instance.ShowMessage(Localization.Get(error));
                NotifyNewEndTime(build_idu, speedType, Now);
            }
        }, isHandleError: true);
    }

    /// <summary>
    /// Returns how many items to use to save a number of seconds. That is one less than needed if the last item would
    /// be mostly wasted.
    /// </summary>
    public static int GetAdciseUseSpeedItemCount(int needTime, int curItemSpTime, int ownItemCount)
    {
        var count = (int)MathF.Ceiling((float)needTime / curItemSpTime);
        if (ownItemCount < count)
            return ownItemCount;
        return (long)count * curItemSpTime - needTime > MaxWastedSeconds ? count - 1 : count;
    }

    /// <summary>
    /// Returns the price in diamonds of an amount of a resource, or of a number of seconds if the id is "T".
    /// </summary>
    public int GetNeedDiamond(string id, int num) =>
        ConfigManager.GetConfig("f_res_buy", id) is { } row
            ? (int)PriceRule.Diamonds(num, column => row.GetDouble(column))
            : 0;

    /// <summary>Puts out the fire at the wall. Without the item, the player pays its price in diamonds.</summary>
    public void UseFireSandItem(int itemNum, string itemId, UIEventCallback? cb)
    {
        if (GetItemCount(itemId) < 1 && !Shortage.CanAfford("D", City.ItemIdGetItemSell(itemId), "msg_code_2"))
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

    /// <summary>Marks the fire at the wall as put out.</summary>
    public void RemoveWallInfoData()
    {
        var wall = City.Wall_data?.GetSubJsonTree("wall_info") ?? new JsonTree();
        (wall["fire_time"], wall["fire_type"]) = (0, 0);
        Store.UpdatePropertySet(new JsonTree { ["wall_data.wall_info"] = wall });
    }

    private static void NotifyNewEndTime(string place, int type, int end) =>
        UIMgr.instance.eventService.FireEvent("building_use_item",
            JsonTree.Create("obj", place, "type", type, "time", end));
}
