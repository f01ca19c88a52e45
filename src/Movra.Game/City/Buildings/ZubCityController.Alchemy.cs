namespace Movra.Game;

// The alchemist converts essences to goods. Only one of the three slots can convert at a time.
public partial class ZubCityController
{
    private const string AlchemyPath = "alchemy_data";

    private IEnumerable<JsonTree> EssenceSlots =>
        Enumerable.Range(1, 3)
            .Select(slot => Store.GetSubJsonTree($"{AlchemyPath}.{slot}"))
            .OfType<JsonTree>()
            .Where(static slot => slot.GetString("id").Length > 0);

    public JsonTree GetAlchemyData() => Store.GetSubJsonTree(AlchemyPath) ?? new JsonTree();

    /// <summary>Requests and stores the state of all slots.</summary>
    public void GetAlchemyView(UIEventCallback? cb) => Request("BuildingAction.alchemyView", new JsonTree(), reply =>
    {
        UpdateAlchemyData(reply.GetSubJsonTree(AlchemyPath) ?? new JsonTree());
        cb?.Invoke(reply);
    });

    /// <summary>Starts to convert the essence in a slot.</summary>
    public void AlchemyRun(int slotId, StdCallbackFunc? cb) =>
        Request("BuildingAction.alchemyRun", JsonTree.Create("pos_id", slotId), reply =>
        {
            UpdateAlchemyData(reply.GetInt("pos"), reply.GetString("id"), reply.GetInt("end_time"));
            cb?.Invoke();
            Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.ESSENCE, 1);
        });

    /// <summary>Discards the essence in a slot.</summary>
    public void DelAlchemy(int slotId, StdCallbackFunc? cb) =>
        Request("BuildingAction.delAlchemy", JsonTree.Create("pos_id", slotId), _ =>
        {
            DelAlchemyData(slotId);
            cb?.Invoke();
        });

    /// <summary>Collects the goods of a finished slot.</summary>
    public void GetAlchemy(int slotId, StdCallbackFunc? cb) =>
        Server.Request("BuildingAction.getAlchemy", JsonTree.Create("pos_id", slotId), (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                UITaskReward.ShowGetRewardsFlowToTopLeft(reply.GetSubJsonTree("item_list", JsonTree.Empty), null, null);
                DelAlchemyData(slotId);
                cb?.Invoke();
                return;
            }
            UIMgr.instance.ShowMessage(status);
            if (status == "Maincity_172" && GetAlchemyData().ContainsKey(Text(slotId)))
                Store.UpdatePropertySet(
                    new JsonTree { [$"{AlchemyPath}.{slotId}.end_time"] = reply.GetInt("info.end_time") });
        }, isHandleError: true);

    public void UpdateAlchemyData(JsonTree? slots)
    {
        if (slots is not null)
            Store.SetSubJsonTree(AlchemyPath, slots);
    }

    public void UpdateAlchemyData(int slotId, string id, int endTime)
    {
        if (id.Length > 0)
            Store.UpdatePropertySet(
                new JsonTree { [$"{AlchemyPath}.{slotId}.id"] = id, [$"{AlchemyPath}.{slotId}.end_time"] = endTime });
    }

    public void DelAlchemyData(int slotId) =>
        Store.UpdatePropertySet(new JsonTree { [$"{AlchemyPath}.{slotId}"] = null });

    /// <summary>Returns the slot that is converting its essence, or null.</summary>
    public JsonTree? GetOnChangeAlchemyData() =>
        EssenceSlots.FirstOrDefault(static slot => slot.GetInt("end_time") > Now);

    /// <summary>Whether a slot has goods to collect.</summary>
    public bool IsCanGetAlchemy() =>
        EssenceSlots.Any(static slot => slot.GetInt("end_time") is > 0 and var end && end <= Now);

    /// <summary>
    /// Updates the alchemist's badge, which shows that an essence is waiting and no slot is converting.
    /// </summary>
    public void CheckAlchemyRed()
    {
        if (Object.GetFeatureController().CheckFeatureIsUnlock("B29"))
            Object.GetGuideController().SetHandleState(
                "alchemy", GetOnChangeAlchemyData() is null
                    && EssenceSlots.Any(static slot => slot.GetInt("end_time") < 1));
    }
}
