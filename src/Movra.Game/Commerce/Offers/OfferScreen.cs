namespace Movra.Game;

/// <summary>Base of the screens that sell one pack for a while, and close when that is over.</summary>
[RequiresChild("oldPirce", typeof(Label))]
[RequiresChild("newPirce", typeof(Label))]
public abstract class OfferScreen : ShopScreen
{
    /// <summary>An offer's record counts its seconds from the login on.</summary>
    protected static int SecondsLeft(JsonTree record) =>
        ShopViews.SecondsUntil(record.GetInt("last_time") + TimeMgr.instance.LoginTime);

    /// <param name="needPopupReward">The goods fly into the bag, without a screen of their own.</param>
    private protected void Sell(Pack pack, int seconds, bool needPopupReward)
    {
        SetText("VipScore", "+" + pack.Score);
        Pack.ShowLines(xWidget<XList>("ItemList"), pack.Goods.Append(pack.PointsLine));
        pack.ShowPrices(Object, "oldPirce", "newPirce");
        OnTap("ImmediatlyStoredBtn", () => Shop.BuyPack(pack.Id, needPopupReward));
        if (seconds < 1)
            NextFrame(_ => CloseUI());
        else
            Object.CountDown("countdown", seconds, CloseUI);
    }
}
