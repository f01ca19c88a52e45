namespace Movra.Game;

// Opens the screens of features.
public partial class UIFunctionButton
{
    private static readonly Dictionary<string, Action> s_windows = new()
    {
        ["ACCOUNT_NUMBERS1"] = UILink.ShowUI,
        ["ACTIVITY"] = static () => UIActivityDate.Show(),
        ["ACTIVITY_CALENDAR"] = static () => UIActivityDate.Show(),
        ["ANCIENT2"] = UIAncientExplain.ShowUI,
        ["B33"] = UISearchLover.Show,
        ["BUILD_HIRE"] = UIBuildHireTip.Show,
        ["CROSS_TIME"] = UICrossWarTips.Show,
        ["DANCE"] = UILoverDance.Show,
        ["FIRST_GIFT"] = UIFirstPaymentGift.Show,
        ["HERO"] = UIAllHeroList.Show,
        ["KINGDOM_SALE"] = UIKingdomSale.Show,
        ["LORD"] = UILordNew.Show,
        ["MAIL"] = UIEmailMain.Show,
        ["MARCH"] = UIMarchInfo.ShowUI,
        ["MORE"] = UIOther.Show,
        ["RENWU"] = UITask.Show,
        ["RENWU2"] = UITask.Show,
        ["THEME_ACTIVITY"] = UIThemeActivities.Show,
        ["WORLD_ENTRANCE"] = UIEarthWorld.Show,
    };

    /// <summary>Opens the screen of a feature, or explains why the feature is locked.</summary>
    /// <param name="cb">Only used for "SEARCH": called when the search screen is open.</param>
    public static void OpenWindow(string funId, StdCallbackFunc? cb)
    {
        Log.Info("funId:" + funId);
        if (!Features.CheckFeatureIsUnlock(funId))
            UIMgr.instance.ShowMessage(Features.GetUnlockTip(funId));
        else
            Open(funId, cb);
    }

    /// <summary>Opens the screen of a feature, even if the feature is locked.</summary>
    internal static void Open(string funId, StdCallbackFunc? cb = null)
    {
        if (s_windows.TryGetValue(funId, out var open))
            open();
        else
            OpenWithArguments(funId, cb);
    }

    private static void OpenWithArguments(string funId, StdCallbackFunc? cb)
    {
        var store = GlobalManager.main_actor!.GetPropController();
        switch (funId)
        {
            case "AVENGER":
                UIFlashSale.Show(store.GetString("revenge_pay.pay_id"), store.GetSubJsonTree("revenge_pay"));
                break;
            case "RESTORE":
                UIFlashSale.Show(store.GetString("restore_pay.pay_id"), store.GetSubJsonTree("restore_pay"));
                break;
            case "FLASH_SALE":
                UIFlashSale.Show("601", JsonTree.Create("last_time", store.GetInt("panic_buying.last_time")));
                break;
            case "BACK" when store.GetSubJsonTree("player_return_back") is not null
                || store.GetInt("back_payment_open") == 1:
                UIShowQueueMgr.instance.ShowUI("NewServerTipsUI", store.GetSubJsonTree("player_return_back"));
                break;
            case "GIFT" or "H3" or "H7":
                UIFirstStored.ShowInQueue(funId);
                break;
            case "CELEBRATION":
                UICelebration.Show(UICelebration.NoviceGift);
                break;
            case "GROWTH_FUND2":
                UIWelfareActivity.Show("GrowthPlanGift", force: true);
                break;
            case "PAYMENT_WELFARE":
                UIWelfareActivity.Show("VipGift", force: false);
                break;
            case "DIAMOND" or "MYSTERY_SHOP":
                UIMysteryStoreShop.Show("PreferentialShop");
                break;
            case "INCREASE":
                UICastleBuildingIncrease.Show(-1);
                break;
            case "MAP" when GlobalManager.IS_NEW_MAP:
                MiniWorld.Show();
                break;
            case "MAP":
                UIWorldMiniMap.Show();
                break;
            case "OPEN_DAY":
                UIKingdomActivity.Show("1");
                break;
            case "PACK":
                UIPacket.ShowUI(enPackType.Special);
                break;
            case "PAYMENT":
                UIMgr.instance.ShowMessage("funktion_los");
                break;
            case "SEARCH":
                UISearchResPanel.Show(EnumKingdom.TYPE_MONSTER, 1, null, true, cb);
                break;
            case "UNION":
                UIStrongestUnion.Show("UnionTab");
                break;
            case "BARRIERALL":
                OpenCampaign();
                break;
            case "DRAW":
                EnterLevel();
                break;
        }
    }
}
