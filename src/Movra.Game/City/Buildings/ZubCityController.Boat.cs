namespace Movra.Game;

// The trading boat and its offers.
public partial class ZubCityController
{
    private const string BoatPath = "boatView";
    private const int OnSaleState = 1;
    private const int SevenDayBoatPurchase = 102;

    /// <summary>Requests and stores the boat's offers.</summary>
    public void GetBoatView(UIEventCallback? cb) => Request("BuildingAction.boatView", new JsonTree(), reply =>
    {
        Store.SetSubJsonTree(BoatPath, reply);
        cb?.Invoke(reply);
    });

    public void BoatShopBuy(string id, UIEventCallback? cb) => SendOfferRequest("BuildingAction.boatShop", id, reply =>
    {
        cb?.Invoke(reply);
        Object.GetZubActivityController().UpdateSevenDayTaskProgress(SevenDayBoatPurchase, 1, true);
    });

    /// <summary>Locks an offer, so that the boat brings the same offer again on its next visit.</summary>
    public void BoatShopLock(string id, UIEventCallback? cb) => SendOfferRequest("BuildingAction.boatLock", id, cb);

    public void BoatShopUnLock(string id, UIEventCallback? cb) => SendOfferRequest("BuildingAction.boatUnlock", id, cb);

    /// <summary>Updates the boat's badge, which shows that the boat has an offer for sale.</summary>
    public void CheckBoatRed()
    {
        if (Object.GetFeatureController().CheckFeatureIsUnlock("B28") && Store.GetSubJsonTree(BoatPath) is { } boat)
            Object.GetGuideController().SetHandleState(BoatPath, HasOffer("normal") || HasOffer("special"));

        bool HasOffer(string kind) =>
            boat.GetSubJsonTree(kind) is { } offers && offers.GetKeys().Exists(id => offers.GetInt(id) == OnSaleState);
    }

    private static void SendOfferRequest(string action, string id, UIEventCallback? cb) =>
        Request(action, JsonTree.Create("id", id), reply => cb?.Invoke(reply));
}
