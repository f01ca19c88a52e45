namespace Movra.Game;

// Items that shorten work, and what diamonds buy instead.
public partial class ZubItemController
{
    /// <summary>Seconds of an item that may be wasted before one less is advised.</summary>
    private const int WasteLimit = 599;

    /// <summary>Speeds up what runs at a place of the city.</summary>
    /// <param name="isDiamond">2 to buy what is missing.</param>
    /// <param name="build_idu">A slot, or "train", "repair" or "forging".</param>
    /// <param name="cxt">"building_upgrade" names the building queue too.</param>
    /// <param name="type">What the screens hear as the kind of work.</param>
    public void UseSpeedItems(string itemId, int itemNum, int isDiamond, string build_idu, string cxt,
        UIEventCallback? cb, int type)
    {
        var form = JsonTree.Create("itemId", itemId, "itemNum", itemNum, "isDiamond", isDiamond, "object", build_idu);
        if (cxt == "building_upgrade")
            form["queue"] = City.GetBuildQueue(build_idu);
        Request("ItemAction.useAllItem", form, reply =>
        {
            cb?.Invoke(reply);
            TellNewEnd(build_idu, type, reply.GetInt("extra.endTime"));
        });
    }

    /// <summary>Uses items that speed up a building queue or a study.</summary>
    /// <param name="type">1 for a construction, 7 for a study.</param>
    /// <param name="speedType">What the screens hear as the kind of work.</param>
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
                // An order that comes late takes only what still saves time.
                var taken = reply.GetInt("num_item", num_item);
                // What the hallow gave never was in the bag.
                RemoveItemData(item_id, hallow is null ? taken : taken - 1);
                cb?.Invoke(reply);
                TellNewEnd(build_idu, speedType, reply.GetInt("end_time"));
            }
            else if (error == "msg_use_failed")
            {
                cb?.Invoke(JsonTree.Create("end_time", Now));
                UIMgr.instance.ShowMessage(Localization.Get(error));
                TellNewEnd(build_idu, speedType, Now);
            }
        }, isHandleError: true);
    }

    /// <summary>
    /// How many items to use for some seconds: as many as it takes, but one less when the last would be mostly wasted.
    /// </summary>
    public static int GetAdciseUseSpeedItemCount(int needTime, int curItemSpTime, int ownItemCount)
    {
        var count = (int)MathF.Ceiling((float)needTime / curItemSpTime);
        if (ownItemCount < count)
            return ownItemCount;
        return (long)count * curItemSpTime - needTime > WasteLimit ? count - 1 : count;
    }

    /// <summary>The diamonds that buy an amount of a resource, or of seconds with "T".</summary>
    public int GetNeedDiamond(string id, int num) =>
        ConfigManager.GetConfig("f_res_buy", id) is { } row
            ? (int)PriceRule.Diamonds(num, column => row.GetDouble(column))
            : 0;

    /// <summary>Puts out the fire at the wall; without the item its price is paid.</summary>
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

    /// <summary>The wall burns no more.</summary>
    public void RemoveWallInfoData()
    {
        var wall = City.Wall_data?.GetSubJsonTree("wall_info") ?? new JsonTree();
        (wall["fire_time"], wall["fire_type"]) = (0, 0);
        Store.UpdatePropertySet(new JsonTree { ["wall_data.wall_info"] = wall });
    }

    private static void TellNewEnd(string place, int type, int end) =>
        UIMgr.instance.eventService.FireEvent("building_use_item",
            JsonTree.Create("obj", place, "type", type, "time", end));
}
