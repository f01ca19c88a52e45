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

    public void GetAlchemyView(UIEventCallback? cb) => Request("BuildingAction.alchemyView", new JsonTree(), reply =>
    {
        UpdateAlchemyData(reply.GetSubJsonTree(AlchemyPath) ?? new JsonTree());
        cb?.Invoke(reply);
    });

    public void AlchemyRun(int pos_id, StdCallbackFunc? cb) =>
        Request("BuildingAction.alchemyRun", JsonTree.Create("pos_id", pos_id), reply =>
        {
            UpdateAlchemyData(reply.GetInt("pos"), reply.GetString("id"), reply.GetInt("end_time"));
            cb?.Invoke();
            Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.ESSENCE, 1);
        });

    /// <summary>Discards the essence in a slot.</summary>
    public void DelAlchemy(int pos_id, StdCallbackFunc? cb) =>
        Request("BuildingAction.delAlchemy", JsonTree.Create("pos_id", pos_id), _ =>
        {
            DelAlchemyData(pos_id);
            cb?.Invoke();
        });

    /// <summary>Collects the goods of a finished slot.</summary>
    public void GetAlchemy(int pos_id, StdCallbackFunc? cb) =>
        Server.Request("BuildingAction.getAlchemy", JsonTree.Create("pos_id", pos_id), (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                UITaskReward.ShowGetRewardsFlowToTopLeft(reply.GetSubJsonTree("item_list", JsonTree.Empty), null, null);
                DelAlchemyData(pos_id);
                cb?.Invoke();
                return;
            }
            UIMgr.instance.ShowMessage(status);
            if (status == "Maincity_172" && GetAlchemyData().ContainsKey(Text(pos_id)))
                Store.UpdatePropertySet(
                    new JsonTree { [$"{AlchemyPath}.{pos_id}.end_time"] = reply.GetInt("info.end_time") });
        }, isHandleError: true);

    public void UpdateAlchemyData(JsonTree? js)
    {
        if (js is not null)
            Store.SetSubJsonTree(AlchemyPath, js);
    }

    public void UpdateAlchemyData(int pos, string id, int end_time)
    {
        if (id.Length > 0)
            Store.UpdatePropertySet(
                new JsonTree { [$"{AlchemyPath}.{pos}.id"] = id, [$"{AlchemyPath}.{pos}.end_time"] = end_time });
    }

    public void DelAlchemyData(int pos) => Store.UpdatePropertySet(new JsonTree { [$"{AlchemyPath}.{pos}"] = null });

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
