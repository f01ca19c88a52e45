namespace Movra.Game;

/// <summary>
/// The checkout for play money. Like an app store, it shows the content and price of an order and asks for
/// confirmation.
/// </summary>
public class UIPlayMoney : ShopScreen
{
    private const string ScreenName = "PlayMoneyUI";

    /// <summary>
    /// For this many seconds, the buy button ignores taps: the second tap of a double tap isn't a confirmation.
    /// </summary>
    private const float DoubleTap = 0.3f;

    private Action<bool>? m_answered;
    private double m_askedAt;

    public UIPlayMoney() => startsAtOnce = true;

    /// <param name="answered">Called once with the player's decision. Closing the dialog in any other way counts as a
    /// refusal.</param>
    public static void Ask(JsonTree order, Action<bool> answered)
    {
        if (UIMgr.instance.IsUIActive(ScreenName))
            answered(false);
        else
            UIMgr.instance.ShowUI(ScreenName, JsonTree.Create("order", order, "answered", answered));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Answer(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("CancelBtn").SetListener(CloseUI);
        xButton("BuyBtn").SetListener(() =>
        {
            if (Time.RealNow - m_askedAt < DoubleTap)
                return;
            // Blocks other purchases for a moment, because the second tap of a double tap may hit an offer below the
            // dialog.
            Shop.purchase_time = TimeMgr.instance.GetTimeStamp();
            Answer(true);
            CloseUI();
        });
    }

    protected override void Draw()
    {
        var order = Args.GetSubJsonTree("order")!;
        var pack = new Pack(order.GetString("recharge_id"),
            PayController.RechargeRow(order.GetString("recharge_id")) ?? order);
        m_askedAt = Time.RealNow;
        m_answered = Args.GetObject("answered") as Action<bool>;
        SetText("title", Text(pack.Row.GetString("name")));
        Pack.ShowLines(xWidget<XList>("list"), pack.Goods.Append(pack.PointsLine).Where(static line => line.Count > 0));
        xButton("BuyBtn").SetText(Text("pay_for", pack.Price));
    }

    private void Answer(bool isAgreed)
    {
        var answered = m_answered;
        m_answered = null;
        answered?.Invoke(isAgreed);
    }
}
