namespace Movra.Game;

/// <summary>Sends the requests of the shops, and starts purchases of packs.</summary>
public partial class ZubShopController : XActorBehaviour
{
    private const int PURCHASE_CD_TIME = 3;

    /// <summary>The server time, in seconds, at which the last purchase began.</summary>
    public int purchase_time { get; set; }

    /// <summary>
    /// Whether the goods of the current purchase fly into the bag on delivery. Otherwise, a screen presents them.
    /// </summary>
    public static bool NeedPopupReward { get; set; }

    /// <summary>
    /// Tells the server which pack the player is about to buy. Does nothing shortly after the last purchase, to ignore
    /// double taps.
    /// </summary>
    /// <param name="fliesIntoBag">Whether the delivered goods fly into the bag. Otherwise, a screen presents
    /// them.</param>
    public void BuyDiamond(string packId, UIEventCallback? cb, bool fliesIntoBag = true)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if (now - purchase_time < PURCHASE_CD_TIME)
            return;
        (purchase_time, NeedPopupReward) = (now, fliesIntoBag);
        GlobalManager.requestMgr.Request("ShopAction.buyDiamond", JsonTree.Create("type", packId),
            (_, _, _, reply) => cb?.Invoke(reply));
    }

    /// <summary>Whether a pack for returning players is on offer.</summary>
    public bool IsBackPaymentGiftShow() => Object.GetPropController().GetInt("back_payment_open") == 1;
}
