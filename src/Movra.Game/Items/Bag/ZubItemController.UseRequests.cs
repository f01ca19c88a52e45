namespace Movra.Game;

// The requests that use, open and buy items, and the handling of their replies.
public partial class ZubItemController
{
    /// <summary>
    /// Uses items, and shows any error to the player. The callback is called on success, and also if the player has too
    /// few items.
    /// </summary>
    public void UseItems(string itemID, int itemNum, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "ItemAction.useAllItem", JsonTree.Create("itemId", itemID, "itemNum", itemNum), (method, _, status, reply) =>
        {
            if (status == "ok")
            {
                AddActionEnergyData(reply, GetItemCfg(itemID)?.GetInt("funct_id") > 0);
                cb?.Invoke(reply);
                return;
            }
            if (status == "no_enough_item")
                Object.GetZubPropController().UpdatePropertySet(reply.GetSubJsonTree("info"), method);
            UIMgr.instance.ShowMessage(Localization.Get(status));
            if (status == "no_enough_item")
                cb?.Invoke(reply);
        }, isHandleError: true);

    /// <summary>Opens packs and shows their contents.</summary>
    /// <param name="cb">If null, the reply is ignored.</param>
    public void Openbag(int itemNum, string itemId, UIEventCallback? cb)
    {
        var form = JsonTree.Create("item_num", itemNum, "item_id", itemId);
        Request("ItemAction.openbag", form, reply =>
        {
            if (cb is null)
                return;
            if (!reply.IsEmpty)
            {
                UIShowItemFrame.ShowUI(reply.GetSubJsonTree("reward_list", JsonTree.Empty), null);
                RemoveItemData(form);
            }
            cb(reply);
        });
    }

    /// <summary>Opens a soul chest, which costs several fragments of the chest.</summary>
    public void UseStone(string item_id)
    {
        var count = GetItemCfg(item_id)?.GetInt("use_num") ?? 0;
        if (!Shortage.CheckAffordable(item_id, count, Shortage.GetNotEnoughMessage(item_id)))
            return;
        Request("ItemAction.openbag", JsonTree.Create("item_id", item_id, "item_num", count), reply =>
        {
            RemoveItemData(item_id, count);
            var gains = reply.GetSubJsonTree("reward_list", JsonTree.Empty);
            FlowAddItem([.. gains.GetKeys()
                .Select(id => JsonTree.Create("itemId", id, "num", gains.GetInt(id), "diff", gains.GetInt(id)))]);
        });
    }

    /// <summary>Buys items with diamonds.</summary>
    /// <param name="cb">If null, the reply is ignored.</param>
    /// <param name="pos">The point on the screen to which the items fly; zero for the bag.</param>
    public void BuyItems(string itemID, int itemNum, UIEventCallback? cb, Vector3 pos) =>
        Request("ShopAction.buy", JsonTree.Create("item_id", itemID, "item_num", itemNum), reply =>
        {
            if (cb is null)
                return;
            var gains = reply.GetSubJsonTreeList("syncItem");
            if (pos == Vector3.Zero)
                FlowAddItem(gains);
            else
                FlowAddItemToPosition(gains, pos);
            cb(reply);
        });

    /// <summary>Requests the owned items of a type.</summary>
    public void ClassIfication(int type, UIEventCallback cb) =>
        Request("ItemAction.classification", JsonTree.Create("type", type.ToString(CultureInfo.InvariantCulture)), cb);

    /// <summary>Requests the owned items that give a resource.</summary>
    public void GetUseResourceItemsView(enItemType resType, UIEventCallback cb) =>
        Request("ItemAction.classification", JsonTree.Create("type", (int)resType), cb);

    /// <summary>
    /// Shows the gains from used items, and stores energy, experience, wall durability and holy water. The item counts
    /// are already stored.
    /// </summary>
    public void AddActionEnergyData(JsonTree? data, bool showItemFrame)
    {
        if (data is null || data.IsEmpty)
            return;
        var extra = data.GetSubJsonTree("extra", JsonTree.Empty);
        if (data.ContainsKey("syncItem"))
        {
            var changes = data.GetSubJsonTreeList("syncItem");
            if (changes.Count > 0)
                StoreEnergyOrExperience(GetItemCfg(changes[0].GetString("itemId")), extra);
            var gains = GetGains(changes);
            if (gains.IsEmpty)
                UIMgr.instance.ShowMessage("event_item_success");
            else if (showItemFrame)
                UIShowItemFrame.ShowUI(gains, null);
            else
                UITaskReward.ShowGetRewardsFlowToTopLeft(gains, null, null);
        }
        if (extra.ContainsKey("wall_hp"))
        {
            var wall = City.Wall_data?.GetSubJsonTree("wall_info") ?? new JsonTree();
            wall["hp"] = extra.GetInt("wall_hp");
            Store.UpdatePropertySet(new JsonTree { ["wall_data.wall_info"] = wall });
        }
        if (extra.ContainsKey("water"))
        {
            var water = extra.GetInt("water");
            Store.UpdatePropertySet(new JsonTree
            {
                ["churchView.water"] = water, ["churchView.water_btn"] = water, ["churchView.pro_time"] = Now,
            });
        }
    }

    private void StoreEnergyOrExperience(JsonTree? used, JsonTree extra)
    {
        switch ((enItemType)(used?.GetInt("type") ?? 0))
        {
            case enItemType.ENERGY_ADD when extra.GetInt("a_power") is not 0 and var energy:
                Store.UpdatePropertySet(
                    new JsonTree { ["a_power"] = energy, ["last_energy"] = energy, ["last_energy_time"] = Now });
                break;
            case enItemType.LORD_EXP when extra.GetInt("lordExp") is not 0 and var exp:
                Store.UpdatePropertySet(
                    new JsonTree { ["lord.exp"] = exp, ["lord.lv"] = MainActorController.GetLevelForExp(exp) });
                break;
        }
    }
}
