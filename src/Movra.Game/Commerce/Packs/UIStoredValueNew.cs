namespace Movra.Game;

/// <summary>Sells packs and diamonds for real money.</summary>
public class UIStoredValueNew : RechargeScreen
{
    private const string ScreenName = "StoredValueNewUI";

    private XPackPages Pages => xSubObject("Offers").Need<XPackPages>();

    public static void Show() => Shop.GetStoredValueInfo(static reply => UIMgr.instance.ShowUI(ScreenName, reply));

    /// <summary>
    /// Opens the tab that sells plain diamonds. Also used when the player needs coupons, because these come with
    /// diamonds.
    /// </summary>
    public static void ShowDiamonds() => Shop.GetStoredValueInfo(static reply =>
    {
        reply["tab"] = "btn_diamond";
        UIMgr.instance.ShowUI(ScreenName, reply);
    });

    /// <param name="recenterType">The family of packs that is shown first.</param>
    /// <param name="notOfferedMessage">The message that is shown instead of the screen if only packs of other families
    /// are on offer. If empty, the screen always opens.</param>
    public static void Show(string recenterType, string notOfferedMessage) => Shop.GetStoredValueInfo(reply =>
    {
        reply["recenterType"] = recenterType;
        if (notOfferedMessage.Length > 0 && reply.GetSubJsonTreeList("activity").Count > 0
            && FindRequestedPage(reply) < 0)
            ShowMessage(notOfferedMessage, withIcon: true);
        else
            UIMgr.instance.ShowUI(ScreenName, reply);
    });

    public static void ShowInQueue() =>
        Shop.GetStoredValueInfo(static reply => UIShowQueueMgr.instance.ShowUI(ScreenName, reply));

    protected override void Draw()
    {
        // Starts with a random pack while a reward for time online is ready, so that players who claim it see different
        // packs.
        var requestedPage = FindRequestedPage(Args);
        var count = Args.GetSubJsonTreeList("activity").Count;
        var hasOnlineReward = count >= 2 && Player.GetGuideController().IsNeedHandle("Recharge");
        Pages.m_curPage = requestedPage >= 0 ? requestedPage : hasOnlineReward
            ? GlobalManager.random.Next(count - 1) : 0;
        base.Draw();
        ResendPurchases();
    }

    protected override void ShowOffers(List<JsonTree> offers, string theme) =>
        Pages.ShowOffers(offers, theme, UpdateUI);

    private static int FindRequestedPage(JsonTree reply) =>
        XPackPage.GetKnownOffers(reply)
            .FindIndex(offer => new Pack(offer.GetString("id")).Type == reply.GetString("recenterType"));
}
