namespace Movra.Game;

/// <summary>A price that is red while the player can't afford it.</summary>
public sealed class XMoneyNeed : XUIBehaviour
{
    private Label? m_label;
    private Color m_normalColor;
    private bool? m_isEnough;

    /// <summary>The currency, as a path in the property store.</summary>
    public string moneyType { get; set; } = "money";

    public int needCount { get; set; }

    /// <summary>Shows a price in coins.</summary>
    public void SetMoneyCount(int price) => SetMoneyCount("money", price);

    /// <summary>Shows a price. The currency is a path in the property store.</summary>
    public void SetMoneyCount(string currency, int price)
    {
        (moneyType, needCount) = (currency, price);
        Object.NeedInChildren<Label>().Text = NumberFormat.Grouped(price);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_label = FindWidget<Label>("value") ?? Object.GetComponentInChildren<Label>();
        m_normalColor = m_label?.Color ?? Color.White;
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_label == null || GlobalManager.main_actor?.FindPropController() is not { } properties)
            return;
        var isEnough = properties.GetInt(moneyType) >= needCount;
        if (isEnough == m_isEnough)
            return;
        m_isEnough = isEnough;
        m_label.Color = isEnough ? m_normalColor : new Color(1, 0, 0);
    }
}
