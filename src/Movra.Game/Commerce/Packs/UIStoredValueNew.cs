namespace Movra.Game;

/// <summary>Sells packs and diamonds for real money.</summary>
public class UIStoredValueNew : RechargeScreen
{
    private const string ScreenName = "StoredValueNewUI";

    private XPackPages Pages => xSubObject("Offers").Need<XPackPages>();

    public static void Show() => Shop.GetStoredValueInfo(static view => UIMgr.instance.ShowUI(ScreenName, view));

    /// <summary>Opens the tab with plain diamonds. Buying them also brings coupons.</summary>
    public static void ShowDiamonds() => Shop.GetStoredValueInfo(static view =>
    {
        view["tab"] = "btn_diamond";
        UIMgr.instance.ShowUI(ScreenName, view);
    });

    /// <param name="recenterType">The family of packs to show first.</param>
    /// <param name="error">The message to show instead of the screen if other packs are on offer, but none of this
    /// family. If empty, the screen always opens.</param>
    public static void Show(string recenterType, string error) => Shop.GetStoredValueInfo(view =>
    {
        view["recenterType"] = recenterType;
        if (error.Length > 0 && view.GetSubJsonTreeList("activity").Count > 0 && FindRequestedPage(view) < 0)
            ShowMessage(error, withIcon: true);
        else
            UIMgr.instance.ShowUI(ScreenName, view);
    });

    public static void ShowInQueue() =>
        Shop.GetStoredValueInfo(static view => UIShowQueueMgr.instance.ShowUI(ScreenName, view));

    protected override void Draw()
    {
        // Players who come for the reward for time online see a random pack each time.
        var asked = FindRequestedPage(Args);
        var count = Args.GetSubJsonTreeList("activity").Count;
        var isCollecting = count >= 2 && Player.GetGuideController().IsNeedHandle("Recharge");
        Pages.m_curPage = asked >= 0 ? asked : isCollecting ? GlobalManager.random.Next(count - 1) : 0;
        base.Draw();
        ResendPurchases();
    }

    protected override void UpdateActivityList(List<JsonTree> offers, string theme) =>
        Pages.UpdateActivityList(offers, theme, UpdateUI);

    private static int FindRequestedPage(JsonTree view) =>
        XPackPage.OffersOf(view)
            .FindIndex(offer => new Pack(offer.GetString("id")).Family == view.GetString("recenterType"));
}
