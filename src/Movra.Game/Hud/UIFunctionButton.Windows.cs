namespace Movra.Game;

/// <summary>Which screen serves a feature.</summary>
public partial class UIFunctionButton
{
    /// <summary>Features whose screen opens as it is.</summary>
    private static readonly Dictionary<string, string> s_screens = new()
    {
        ["ACTIVITY"] = "ActivityDateUI",
        ["ACTIVITY_CALENDAR"] = "ActivityDateUI",
        ["ANCIENT2"] = "AncientExplainUI",
        ["B33"] = "SearchLoverUI",
        ["BUILD_HIRE"] = "BuildHireTipUI",
        ["CROSS_TIME"] = "CrossWarTipsUI",
        ["DANCE"] = "LoverDanceUI",
        ["HERO"] = "AllHeroListUI",
        ["KINGDOM_SALE"] = "KingdomSaleUI",
        ["LORD"] = "LordNewUI",
        ["MAIL"] = "EmailMainUI",
        ["MARCH"] = "MarchInfoUI",
        ["MORE"] = "OtherUI",
        ["RENWU"] = "TaskUI",
        ["RENWU2"] = "TaskUI",
        ["THEME_ACTIVITY"] = "ThemeActivitiesUI",
        ["WORLD_ENTRANCE"] = "EarthWorldUI",
    };

    /// <summary>Opens a feature, or says why it is locked.</summary>
    /// <param name="cb">Runs when the search for a resource is open.</param>
    public static void OpenWindow(string funId, StdCallbackFunc? cb)
    {
        Log.Info("funId:" + funId);
        if (!Features.CheckFeatureIsUnlock(funId))
            UIMgr.instance.ShowMessage(Features.GetUnlockTip(funId));
        else if (s_screens.TryGetValue(funId, out var screen))
            UIMgr.instance.ShowUI(screen);
        else
            OpenWithArguments(funId, cb);
    }

    private static void OpenWithArguments(string funId, StdCallbackFunc? cb)
    {
        var store = GlobalManager.main_actor!.GetPropController()!;
        switch (funId)
        {
            case "ACCOUNT_NUMBERS1":
                UILink.ShowUI();
                break;
            case "AVENGER":
                Show("FlashSaleUI", "id", store.GetString("revenge_pay.pay_id"), "payInfo", store.GetSubJsonTree("revenge_pay"));
                break;
            case "RESTORE":
                Show("FlashSaleUI", "id", store.GetString("restore_pay.pay_id"), "payInfo", store.GetSubJsonTree("restore_pay"));
                break;
            case "FLASH_SALE":
                Show("FlashSaleUI", "id", "601", "payInfo", JsonTree.Create("last_time", store.GetInt("panic_buying.last_time")));
                break;
            case "BACK" when store.GetSubJsonTree("player_return_back") is not null || store.GetInt("back_payment_open") == 1:
                UIShowQueueMgr.instance.ShowUI("NewServerTipsUI", store.GetSubJsonTree("player_return_back"));
                break;
            case "GIFT" or "H3" or "H7":
                UIShowQueueMgr.instance.ShowUI("FirstStoredUI", JsonTree.Create("type", funId));
                break;
            case "CELEBRATION":
                Show("CelebrationUI", "tabName", "NoviceGift");
                break;
            case "GROWTH_FUND2":
                Show("WelfareActivityUI", "tabName", "GrowthPlanGift", "force", true);
                break;
            case "PAYMENT_WELFARE":
                Show("WelfareActivityUI", "tabName", "VipGift", "force", false);
                break;
            case "DIAMOND" or "MYSTERY_SHOP":
                Show("MysteryStoreShopUI", "ShopType", "PreferentialShop");
                break;
            case "INCREASE":
                Show("CastleBuildingIncreaseUI", "index", -1);
                break;
            case "MAP":
                Show(GlobalManager.IS_NEW_MAP ? "MiniWorldUI" : "WorldMiniMapUI");
                break;
            case "OPEN_DAY":
                Show("KingdomActivityUI", "activityId", "1");
                break;
            case "PACK":
                Show("PacketUI", "type", 1);
                break;
            case "PAYMENT":
                UIMgr.instance.ShowMessage("funktion_los");
                break;
            case "SEARCH":
                Show("SearchResPanelUI", "type", 4, "lv", 1, "remembered", true);
                cb?.Invoke();
                break;
            case "UNION":
                Show("StrongestUnionUI", "tab", "UnionTab");
                break;
            case "BARRIERALL":
                OpenCampaign();
                break;
            case "DRAW":
                EnterLevel();
                break;
        }
    }

    private static void Show(string screen, params ReadOnlySpan<object?> arguments) => UIMgr.instance.ShowUI(screen, JsonTree.Create(arguments));
}
