namespace Movra.Game;

/// <summary>Asks for confirmation before the player pays with diamonds.</summary>
public class UIUpgradeItemTipUI : XUI
{
    private StdCallbackFunc? cb;

    public UIUpgradeItemTipUI() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(string price, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI("UpgradeItemTipUI", JsonTree.Create("cb", cb, "num", price));

    /// <summary>Opens the screen with a price that falls over time and is updated every second.</summary>
    public static void Show(Func<int> price, StdCallbackFunc cb) =>
        UIMgr.instance.ShowUI("UpgradeItemTipUI", JsonTree.Create("cb", cb, "num", price(), "priceNow", price));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        cb = e.ps.GetObject("cb") as StdCallbackFunc;
        xButton("btn").SetListener(() =>
        {
            cb?.Invoke();
            CloseUI();
        });
        GuideActionManager.ForceAddClickRect("btn_confirm", xSubObject("btn"));
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "view_alertpanel");
        UpdateUI(e.ps.GetInt("num"));
        this.UpdatePriceEverySecond(e.ps.GetObject("priceNow") as Func<int>, UpdateUI);
    }

    [Callable]
    public void UpdateUI(int price) => xLabel("NeedDiamond").Text = NumberFormat.Grouped(price);
}
