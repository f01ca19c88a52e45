namespace Movra.Game;

/// <summary>Where packs and diamonds are bought.</summary>
public class UIStoredValueNew : RechargeScreen
{
    private const string ScreenName = "StoredValueNewUI";

    private XPackPages Pages => xSubObject("Offers").Need<XPackPages>();

    public static void Show() => Shop.GetStoredValueInfo(static view => UIMgr.instance.ShowUI(ScreenName, view));

    /// <summary>Begins with the plain diamonds, which bring coupons.</summary>
    public static void ShowDiamonds() => Shop.GetStoredValueInfo(static view =>
    {
        view["tab"] = "btn_diamond";
        UIMgr.instance.ShowUI(ScreenName, view);
    });

    /// <param name="recenterType">The family of packs to begin with.</param>
    /// <param name="error">What the player is told first when none of them is on offer.</param>
    public static void Show(string recenterType, string error) => Shop.GetStoredValueInfo(view =>
    {
        view["recenterType"] = recenterType;
        if (error.Length > 0 && view.GetSubJsonTreeList("activity").Count > 0 && PageAskedFor(view) < 0)
            ShowMessage(error, withIcon: true);
        else
            UIMgr.instance.ShowUI(ScreenName, view);
    });

    public static void ShowInQueue() =>
        Shop.GetStoredValueInfo(static view => UIShowQueueMgr.instance.ShowUI(ScreenName, view));

    protected override void Draw()
    {
        // Who comes for his online reward gets to see another pack each time.
        var asked = PageAskedFor(Args);
        var count = Args.GetSubJsonTreeList("activity").Count;
        var isCollecting = count >= 2 && Player.GetGuideController().IsNeedHandle("Recharge");
        Pages.m_curPage = asked >= 0 ? asked : isCollecting ? GlobalManager.random.Next(count - 1) : 0;
        base.Draw();
        ResendPurchases();
    }

    protected override void UpdateActivityList(List<JsonTree> offers, string theme) =>
        Pages.UpdateActivityList(offers, theme, UpdateUI);

    private static int PageAskedFor(JsonTree view) =>
        XPackPage.OffersOf(view)
            .FindIndex(offer => new Pack(offer.GetString("id")).Family == view.GetString("recenterType"));
}
