namespace Movra.Game;

/// <summary>The shops.</summary>
public partial class ZubShopController : XActorBehaviour
{
    private const int PURCHASE_CD_TIME = 3;

    /// <summary>When the last purchase began, in server seconds.</summary>
    public int purchase_time { get; set; }

    /// <summary>Set while the player waits for a purchase: what is delivered then flies into the bag.</summary>
    public static bool NeedPopupReward { get; set; }

    /// <summary>
    /// Tells the server which pack the player is about to buy. A second tap right after the first buys nothing.
    /// </summary>
    /// <param name="needPopupReward">What is delivered flies into the bag.</param>
    public void BuyDiamond(string type, UIEventCallback? cb, bool needPopupReward = true)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if (now - purchase_time < PURCHASE_CD_TIME)
            return;
        (purchase_time, NeedPopupReward) = (now, needPopupReward);
        GlobalManager.requestMgr.Request("ShopAction.buyDiamond", JsonTree.Create("type", type),
            (_, _, _, reply) => cb?.Invoke(reply));
    }

    /// <summary>Whether there is an offer for a player who has come back.</summary>
    public bool IsBackPaymentGiftShow() => Object.GetPropController().GetInt("back_payment_open") == 1;
}
