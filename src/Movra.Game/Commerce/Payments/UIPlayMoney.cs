namespace Movra.Game;

/// <summary>
/// The checkout for play money. Like an app store, it shows the content and price of an order and asks for
/// confirmation.
/// </summary>
public class UIPlayMoney : ShopScreen
{
    private const string ScreenName = "PlayMoneyUI";

    /// <summary>
    /// How many seconds the buy button ignores taps after the dialog has opened. Otherwise, a double tap on an offer
    /// would also confirm the purchase.
    /// </summary>
    private const float DoubleTapSeconds = 0.3f;

    private Action<bool>? m_onAnswer;
    private double m_openedAt;

    public UIPlayMoney() => startsAtOnce = true;

    /// <param name="onAnswer">Called once with the player's decision. Closing the dialog in any other way counts as a
    /// refusal.</param>
    public static void AskToPay(JsonTree order, Action<bool> onAnswer)
    {
        if (UIMgr.instance.IsUIActive(ScreenName))
            onAnswer(false);
        else
            UIMgr.instance.ShowUI(ScreenName, JsonTree.Create("order", order, "answered", onAnswer));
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
            if (Time.RealNow - m_openedAt < DoubleTapSeconds)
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
            PayController.GetPackRow(order.GetString("recharge_id")) ?? order);
        m_openedAt = Time.RealNow;
        m_onAnswer = Args.GetObject("answered") as Action<bool>;
        SetText("title", Text(pack.Row.GetString("name")));
        Pack.ShowLines(xWidget<XList>("list"), pack.Goods.Append(pack.PointsLine).Where(static line => line.Count > 0));
        xButton("BuyBtn").SetText(Text("pay_for", pack.Price));
    }

    private void Answer(bool isAgreed)
    {
        var answered = m_onAnswer;
        m_onAnswer = null;
        answered?.Invoke(isAgreed);
    }
}
