namespace Movra.Game;

// Items and the buffs of the whole city.
public partial class ZubCityController
{
    /// <summary>What is in the bag, by item.</summary>
    public JsonTree ZubItemList => Store.GetSubJsonTree("bagView.item_list") ?? new JsonTree();

    /// <summary>All items of a type, owned or not.</summary>
    public List<JsonTree> GetItemListByType(int type) => Object.GetZubItemController()!.GetItemsByType(type);

    /// <summary>The diamonds that an item costs; 0 when it isn't for sale.</summary>
    public int ItemIdGetItemSell(string itemId) => ConfigManager.GetConfig("item_sell", itemId)?.GetInt("D_purchase") ?? 0;

    /// <summary>Sets how many of an item are left, if there are any, without telling anybody.</summary>
    public void ChangeTransferItemNum(string itemId, int num)
    {
        if (Store.GetSubJsonTree("bagView.item_list") is { } items && items.ContainsKey(itemId))
            items[itemId] = num;
    }

    /// <summary>Asks for the city's running buffs: "buff_info", by the items that gave them.</summary>
    public void MainCityIncreaseView(UIEventCallback? cb) => Send("BuildingAction.mainCityView", new JsonTree(), reply =>
    {
        UpdateMainCityBuffInfo(reply.GetSubJsonTree("buff_info"));
        var ancient = reply.GetSubJsonTreeList("AncientKingdomBuff");
        Store.SetSubJsonTreeList("mainCityBuff.AncientKingdomBuff", ancient.Count > 0 ? ancient : null, false);
        cb?.Invoke(reply);
    });

    /// <summary>Asks for the castle's military figures.</summary>
    public void MainCityBattleView(UIEventCallback? cb) => Send("BuildingAction.mainCityBattleView", new JsonTree(), reply => cb?.Invoke(reply));

    public void AltarView(UIEventCallback? cb) => Send("BuildingAction.altarView", new JsonTree(), reply => cb?.Invoke(reply));

    public void UpdateMainCityBuffInfo(JsonTree? buff_info) => Store.UpdatePropertySet(new JsonTree { ["mainCityBuff.buff_info"] = buff_info });

    /// <summary>Starts the buff that an item gives; one that isn't owned is bought.</summary>
    public void UseMainCityBuff(string buffId, UIEventCallback? cb)
    {
        var (form, hallows) = (JsonTree.Create("buffId", buffId), Object.GetHallowrController()!);
        var hallow = hallows.FreeItem == buffId ? hallows.CheckCanUseHallowFreeSpectialEffect() : null;
        if (hallow is not null)
            form["hallowsId"] = hallow;
        Send("BuildingAction.useMainCityBuff", form, reply =>
        {
            if (hallow is not null)
                hallows.SetHallowNextUseTime(hallow, Now + (ConfigManager.GetConfig("hallows", hallow)?.GetInt("cd") ?? 0));
            cb?.Invoke(reply);
            if (buffId is "RESG3_R" or "RESG6_R" or "RESG9_R" or "RESG12_R" or "RESG15_R")
                Object.GetTaskController()!.UpdateDailyProgress(TASK_SUB_TYPE.RESG_R, 1);
        });
    }
}
