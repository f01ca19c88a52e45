namespace Movra.Game;

// City-wide buffs, and the data for the screens of the castle and the altar.
public partial class ZubCityController
{
    /// <summary>
    /// Requests the city's active buffs. In the reply, "buff_info" contains each buff under the id of the item that
    /// started it.
    /// </summary>
    public void MainCityIncreaseView(UIEventCallback? cb) =>
        Request("BuildingAction.mainCityView", new JsonTree(), reply =>
        {
            UpdateMainCityBuffInfo(reply.GetSubJsonTree("buff_info"));
            var ancient = reply.GetSubJsonTreeList("AncientKingdomBuff");
            Store.SetSubJsonTreeList("mainCityBuff.AncientKingdomBuff", ancient.Count > 0 ? ancient : null, false);
            cb?.Invoke(reply);
        });

    /// <summary>Requests the castle's military statistics.</summary>
    public void MainCityBattleView(UIEventCallback? cb) =>
        Request("BuildingAction.mainCityBattleView", new JsonTree(), reply => cb?.Invoke(reply));

    /// <summary>Requests the state of the altar's blessing.</summary>
    public void AltarView(UIEventCallback? cb) =>
        Request("BuildingAction.altarView", new JsonTree(), reply => cb?.Invoke(reply));

    public void UpdateMainCityBuffInfo(JsonTree? buff_info) =>
        Store.UpdatePropertySet(new JsonTree { ["mainCityBuff.buff_info"] = buff_info });

    /// <summary>Uses an item to start its city buff. The server buys the item if the player has none.</summary>
    public void UseMainCityBuff(string itemId, UIEventCallback? cb)
    {
        var form = JsonTree.Create("buffId", itemId);
        var hallowController = Object.GetHallowrController();
        var hallowId = hallowController.FreeItemId == itemId
            ? hallowController.CheckCanUseHallowFreeSpectialEffect() : null;
        if (hallowId is not null)
            form["hallowsId"] = hallowId;
        Request("BuildingAction.useMainCityBuff", form, reply =>
        {
            if (hallowId is not null)
                hallowController.SetHallowNextUseTime(hallowId,
                    Now + (ConfigManager.GetConfig("hallows", hallowId)?.GetInt("cd") ?? 0));
            Object.GetZubPropController().UpdateBuffInfo(reply.GetSubJsonTree("buff_info"));
            cb?.Invoke(reply);
            if (itemId is "RESG3_R" or "RESG6_R" or "RESG9_R" or "RESG12_R" or "RESG15_R")
                Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.RESG_R, 1);
        });
    }
}
