namespace Movra.Game;

/// <summary>Base class of the screens that sell one pack for a limited time. They close when the time is up.</summary>
[RequiresChild("oldPirce", typeof(Label))]
[RequiresChild("newPirce", typeof(Label))]
public abstract class OfferScreen : ShopScreen
{
    /// <summary>
    /// Returns how many seconds are left until an offer ends. The offer's "last_time" is counted from the player's
    /// login.
    /// </summary>
    protected static int SecondsLeft(JsonTree offer) =>
        ShopViews.SecondsUntil(offer.GetInt("last_time") + TimeMgr.instance.LoginTime);

    /// <param name="fliesIntoBag">Whether the delivered goods fly into the bag. Otherwise a separate screen presents
    /// them.</param>
    private protected void ShowOffer(Pack pack, int secondsLeft, bool fliesIntoBag)
    {
        SetText("VipScore", "+" + pack.VipPoints);
        Pack.ShowLines(xWidget<XList>("ItemList"), pack.Goods.Append(pack.PointsLine));
        pack.ShowPrices(Object, "oldPirce", "newPirce");
        OnTap("ImmediatlyStoredBtn", () => Shop.BuyPack(pack.Id, fliesIntoBag));
        if (secondsLeft < 1)
            NextFrame(_ => CloseUI());
        else
            Object.CountDown("countdown", secondsLeft, CloseUI);
    }
}
