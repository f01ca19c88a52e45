namespace Movra.Game;

/// <summary>
/// Asks how many attempts to buy. The price of each attempt depends on how many have been bought before it.
/// </summary>
public class UIConfirmUseDiamond : XUI
{
    private XNumSelectProcessBar numSelectBar = null!;
    private int boughtCount;
    private UIEventCallback? cb;

    public UIConfirmUseDiamond() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="title">The text key of the title. <paramref name="tip"/> is a text key too.</param>
    /// <param name="boughtCount">How many attempts have already been bought.</param>
    /// <param name="cb">Called with the chosen number as "num"; buys the attempts.</param>
    public static void Show(string title, string tip, int boughtCount, int maxNum, UIEventCallback cb) =>
        UIMgr.instance.ShowUI(
            "ConfirmUseDiamondUI",
            JsonTree.Create("cb", cb, "curBuyNum", boughtCount, "maxNum", maxNum, "tip", tip, "title", title));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var parameters = e.ps;
        var maxNum = parameters.GetInt("maxNum");
        if (maxNum < 1)
        {
            CloseUI();
            return;
        }
        (cb, boughtCount) = (parameters.GetUIEventCallback("cb"), parameters.GetInt("curBuyNum"));
        xLabel("TitleName").SetTextKey(parameters.GetString("title"));
        xLabel("Tip").SetTextKey(parameters.GetString("tip"));
        numSelectBar.minNum = 1;
        numSelectBar.SetNum(maxNum, XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, UpdatePrice);
        numSelectBar.SetNum(1);
    }

    public void UpdatePrice()
    {
        var price = 0;
        for (var i = 1; i <= numSelectBar.curNum; i++)
            price += ArenaController.GetBuyTimesPrice(boughtCount + i);
        xLabel("NeedDiamond").Text = NumberFormat.Grouped(price);
    }

    protected override void OnStart()
    {
        base.OnStart();
        numSelectBar = Object.GetWidget<XNumSelectProcessBar>("NumSelectBar");
        xButton("btn").SetListener(() =>
        {
            cb?.Invoke(JsonTree.Create("num", numSelectBar.curNum));
            CloseUI();
        });
    }
}
