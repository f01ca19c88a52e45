namespace Movra.Game;

/// <summary>
/// Asks the player to rate the game with one to five stars. After five stars, he can go on to the game's page in the
/// app store, if the device has one.
/// </summary>
[RequiresChild("list_star/4")]
public class UIPingFen : XUI
{
    private const int StarCount = 5, SentToStore = 2;

    private int m_iSelectStar = -1;

    public UIPingFen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIShowQueueMgr.instance.ShowUI("PingFenUI", null);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        ShowStoreChoice(false);
        Select(-1);
        xWidget<XList>("list_item")
            .ShowItems(ConfigManager.GetConfig("praisereward", "1")?.GetSubJsonTree("item") ?? JsonTree.Empty);
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var star in Enumerable.Range(0, StarCount))
            xSubObject($"list_star/{star}").SetListener(() => Select(star));
        xButton("btn_ok").SetListener(() =>
        {
            if (m_iSelectStar == StarCount - 1 && DeviceInfo.Current.Services is not DesktopServices)
                ShowStoreChoice(true);
            else
                Claim();
        });
        xButton("btn_Tucao").SetListener(Claim);
        xButton("btn_Pingfen").SetListener(GoToStore);
        xButton("Close").SetListener(() =>
        {
            GlobalManager.main_actor!.GetOtherController().sendNotReview();
            CloseUI();
        });
    }

    private void Select(int star)
    {
        if (xSubObject("btn_Pingfen").ActiveSelf)
            return;
        m_iSelectStar = star;
        for (var i = 0; i < StarCount; i++)
            xWidget<Sprite>($"list_star/{i}").SetGrey(i > star);
        xSubObject("btn_ok").SetActive(star >= 0);
    }

    private void ShowStoreChoice(bool isShown)
    {
        xSubObject("btn_Tucao").SetActive(isShown);
        xSubObject("btn_Pingfen").SetActive(isShown);
        xSubObject("btn_ok").SetActive(false);
    }

    private void Claim()
    {
        OtherController.Reward();
        CloseUI();
    }

    private void GoToStore()
    {
        var otherController = GlobalManager.main_actor!.GetOtherController();
        otherController.PingFenState = SentToStore;
        otherController.RegisterPingFenListen(SentToStore);
        AccountMgr.instance.GoToMarketDetail();
        CloseUI();
    }
}
