namespace Movra.Game;

public partial class ZubShopController
{
    private const string SilencedTipKey = "UseDiamondTipFlag.";

    /// <summary>
    /// What diamonds are spent on. For each purpose, the player can turn off the confirmation until midnight.
    /// </summary>
    public enum EUseDiamondTipFlag
    {
        NONE = 0,
        STONE_STORE = 1,
        MYSTERY_STORE_ITEM = 2,
        DAILY_DEAL_ITEM = 3,
        ONE_KEY_UPGRADE_BUILDING = 4,
        ONE_KEY_BUILD_BUILDING = 5,
        BUY_AND_USE_SPEED_ITEM = 6,
        BUY_ITEM_BOX = 7,
        HERO_RESET = 8,
        BUY_INCREASE = 9,
        SOLDIER = 10,
        BUY_EN_ITEM = 11,
        REFRESH_PROPOSE = 12,
        UNION_TECH_DONATE = 13,
        TRAP = 14,
        REPAIR_TRAP = 15,
        BUY_ITEM_BOX_LUCK_DAN = 16,
        BUY_ITEM_BOX_TRAIN_DAN = 17,
        CHANGE_UNION_FLAG_ICON = 18,
        SYNTHESIS_LORD_EQUIP_MATERAL_TIP = 19,
        HERO_EQUIP_UPGRADE_CONTAINS_Q5 = 20,
        SOLDIER_UPGRADE = 21,
        PAIR_BUMP = 22,
        TECH_UPGRADE = 23,
        LUCK_DICE_COST = 24,
        LUCK_DICE_REFRESH = 25,
        UNION_REPLACE_COST = 26,
        QUICK_HANG_UP = 27,
        UNION_BUILDING_QUICK = 28,
        BUY_ITEM_BOX_LOVE_DAN = 29,
        BUY_ITEM_BOX_SEARCH_DAN = 30,
    }

    /// <summary>
    /// Whether the player has enough diamonds. If not, and offersDiamonds is true, offers to buy more.
    /// </summary>
    public bool CheckDiamondEnough(int price, bool offersDiamonds)
    {
        var missing = price - Object.GetPropController().GetInt64("user_info.score.D");
        if (missing <= 0)
            return true;
        if (offersDiamonds)
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Format("word_diamondsIn", NumberFormat.Grouped(missing)),
                UIStoredValue.Show, null);
        return false;
    }

    /// <summary>
    /// Checks that the player has enough diamonds, asks him to confirm the price if necessary, and calls back. The
    /// diamonds are only taken by the request that the callback sends.
    /// </summary>
    /// <param name="isUnchanged">Called when the player agrees. Returns whether the offer is still the same; if not,
    /// nothing is bought.</param>
    /// <param name="getCurrentPrice">Returns the current price, for prices that fall over time.</param>
    public void UseDiamond(
        int price, StdCallbackFunc cb, string? message, EUseDiamondTipFlag purpose, bool show_stored_value,
        bool show_message_box, Func<bool>? isUnchanged = null, Func<int>? getCurrentPrice = null)
    {
        if (!CheckDiamondEnough(price, show_stored_value))
        {
            if (!show_stored_value)
                UIMgr.instance.ShowMessage(Localization.Get("msg_code_2"));
            return;
        }
        if (price <= 0 || !show_message_box
            || (purpose != EUseDiamondTipFlag.NONE && IsDiamondTipSilenced(purpose)))
            cb();
        else
            UIBuyItemMessageBox.Show("D", price, message ?? Localization.Get("castle_upgradeImm"), answer =>
            {
                if (answer.GetBool("checkbox_value"))
                    SilenceDiamondTip(purpose);
                cb();
            }, purpose != EUseDiamondTipFlag.NONE, isStillValid: isUnchanged, priceNow: getCurrentPrice);
    }
}
