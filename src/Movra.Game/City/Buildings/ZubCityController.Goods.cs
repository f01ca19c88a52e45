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

    /// <summary>Asks for the city's running buffs: "buff_info", by the items that gave them.</summary>
    public void MainCityIncreaseView(UIEventCallback? cb) => Send("BuildingAction.mainCityView", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>Starts the buff that an item gives; one that isn't owned is bought.</summary>
    public void UseMainCityBuff(string buffId, UIEventCallback? cb)
    {
        var (form, hallows) = (JsonTree.Create("buffId", buffId), Object.GetHallowrController()!);
        if (hallows.FreeItem == buffId)
            form["hallowsId"] = hallows.CheckCanUseHallowFreeSpectialEffect();
        Send("BuildingAction.useMainCityBuff", form, reply => cb?.Invoke(reply));
    }

    /// <summary>Asks for the state of the wall.</summary>
    public void WallView(UIEventCallback? cb) => Send("BuildingAction.wallView", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>A step routine that asks for the player's prisoners; its result is a <see cref="ReqResult"/>.</summary>
    public IEnumerator PrisonViewAsync() => Server.RequestAsync("WorldwarAction.prisonView", new JsonTree());
}
