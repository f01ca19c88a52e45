namespace Movra.Game;

/// <summary>
/// The till for play money. It shows what an order holds and its price, and asks before the order is made, as the
/// stores of phones do.
/// </summary>
public class UIPlayMoney : ShopScreen
{
    private const string ScreenName = "PlayMoneyUI";

    /// <summary>Whoever taps twice on a price hasn't read what he is asked.</summary>
    private const float DoubleTap = 0.3f;

    private Action<bool>? m_answered;
    private double m_askedAt;

    public UIPlayMoney() => startsAtOnce = true;

    /// <param name="answered">Hears once whether the player agrees. Whatever closes the question is a no.</param>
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
            // The second half of a double tap may reach the next offer below.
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
