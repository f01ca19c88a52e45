namespace Movra.Game;

/// <summary>Sells packs and diamonds for real money.</summary>
public class UIStoredValueNew : RechargeScreen
{
    private const string ScreenName = "StoredValueNewUI";

    private XPackPages Pages => xSubObject("Offers").Need<XPackPages>();

    public static void Show() => Shop.GetStoredValueInfo(static view => UIMgr.instance.ShowUI(ScreenName, view));

    /// <summary>
    /// Opens the tab that sells plain diamonds. Also used when the player needs coupons, because these come with
    /// diamonds.
    /// </summary>
    public static void ShowDiamonds() => Shop.GetStoredValueInfo(static view =>
    {
        view["tab"] = "btn_diamond";
        UIMgr.instance.ShowUI(ScreenName, view);
    });

    /// <param name="recenterType">The family of packs that is shown first.</param>
    /// <param name="notOfferedMessage">The message that is shown instead of the screen if only packs of other families
    /// are on offer. If empty, the screen always opens.</param>
    public static void Show(string recenterType, string notOfferedMessage) => Shop.GetStoredValueInfo(view =>
    {
        view["recenterType"] = recenterType;
        if (notOfferedMessage.Length > 0 && view.GetSubJsonTreeList("activity").Count > 0
            && FindRequestedPage(view) < 0)
            ShowMessage(notOfferedMessage, withIcon: true);
        else
            UIMgr.instance.ShowUI(ScreenName, view);
    });

    public static void ShowInQueue() =>
        Shop.GetStoredValueInfo(static view => UIShowQueueMgr.instance.ShowUI(ScreenName, view));

    protected override void Draw()
    {
        // Starts with a random pack while a reward for time online is ready, so that players who claim it see different
        // packs.
        var requestedPage = FindRequestedPage(Args);
        var count = Args.GetSubJsonTreeList("activity").Count;
        var isCollecting = count >= 2 && Player.GetGuideController().IsNeedHandle("Recharge");
        Pages.m_curPage = requestedPage >= 0 ? requestedPage : isCollecting ? GlobalManager.random.Next(count - 1) : 0;
        base.Draw();
        ResendPurchases();
    }

    protected override void UpdateActivityList(List<JsonTree> offers, string theme) =>
        Pages.UpdateActivityList(offers, theme, UpdateUI);

    private static int FindRequestedPage(JsonTree view) =>
        XPackPage.OffersOf(view)
            .FindIndex(offer => new Pack(offer.GetString("id")).Family == view.GetString("recenterType"));
}
