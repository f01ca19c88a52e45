namespace Movra.Game;

public partial class ZubItemController
{
    /// <summary>Uses items that speed up a building queue or a study.</summary>
    /// <param name="type">1 for a construction, 7 for a study.</param>
    /// <param name="speedType">What the screens hear as the kind of work.</param>
    public void UseBuildingSpeedItems(string build_idu, string item_id, int num_item, int type, UIEventCallback? cb, int speedType)
    {
        var queue = Object.GetZubCityController()!.GetBuildQueueData(build_idu);
        var request = JsonTree.Create(
            "build_idu", build_idu, "item_id", item_id, "num_item", num_item, "type", type,
            "queue", queue?.GetInt("queue") ?? 0, "endTime", queue?.GetInt("time") ?? 0);
        GlobalManager.requestMgr.Request("BuildingAction.buildUseItem", request, (_, _, error, reply) =>
        {
            var now = TimeMgr.instance.GetTimeStamp();
            if (error == "ok")
            {
                RemoveItemData(item_id, num_item);
                cb?.Invoke(reply);
                Tell(reply.GetInt("end_time"));
            }
            else if (error == "msg_use_failed")
            {
                cb?.Invoke(JsonTree.Create("end_time", now));
                UIMgr.instance.ShowMessage(error);
                Tell(now);
            }
        }, isHandleError: true);

        void Tell(int time) => UIMgr.instance.eventService.FireEvent(
            "building_use_item", JsonTree.Create("obj", build_idu, "type", speedType, "time", time));
    }

    /// <summary>Uses items on running work, or buys them for it.</summary>
    /// <param name="isDiamond">2 to buy what is missing.</param>
    /// <param name="build_idu">The work: a building's slot, or a name such as "repair".</param>
    /// <param name="cxt">"building_upgrade" for a builder's queue.</param>
    public void UseSpeedItems(string itemId, int itemNum, int isDiamond, string build_idu, string cxt, UIEventCallback? cb, int type)
    {
        var request = JsonTree.Create("itemId", itemId, "itemNum", itemNum, "isDiamond", isDiamond, "object", build_idu);
        if (cxt == "building_upgrade")
            request.SetInt("queue", Object.GetZubCityController()!.GetBuildQueue(build_idu));
        GlobalManager.requestMgr.Request("ItemAction.useAllItem", request, (_, _, _, reply) =>
        {
            cb?.Invoke(reply);
            UIMgr.instance.eventService.FireEvent(
                "building_use_item", JsonTree.Create("obj", build_idu, "type", type, "time", reply.GetInt("extra.endTime")));
        });
    }

    /// <summary>Takes the diamonds that the factory has made.</summary>
    public void GetCombineDiamond(UIEventCallback? cb) => GlobalManager.requestMgr.Request("FriendAction.getCombineDiamond", new JsonTree(), (_, _, _, reply) =>
    {
        cb?.Invoke(reply);
        Object.GetPropController()!.UpdatePropertySet(new JsonTree { ["maincity.combine_diamond"] = null });
    });

    public void RemoveItemData(string item_id, int num)
    {
        var left = GetItemCount(item_id) - num;
        Object.GetPropController()!.UpdatePropertySet(new JsonTree { ["bagView.item_list." + item_id] = left > 0 ? left : null });
    }
}
