namespace Movra.Game;

/// <summary>A price that is red while the player can't afford it.</summary>
public sealed class XMoneyNeed : XUIBehaviour
{
    private Label? m_label;
    private Color m_color;
    private bool? m_isEnough;

    /// <summary>The currency, as a path in the property store.</summary>
    public string moneyType { get; set; } = "money";

    public int needCount { get; set; }

    public void SetMoneyCount(int money) => SetMoneyCount("money", money);

    public void SetMoneyCount(string type, int money)
    {
        (moneyType, needCount) = (type, money);
        Object.NeedInChildren<Label>().Text = NumberFormat.Grouped(money);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_label = FindWidget<Label>("value") ?? Object.GetComponentInChildren<Label>();
        m_color = m_label?.Color ?? Color.White;
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_label == null || GlobalManager.main_actor?.FindPropController() is not { } properties)
            return;
        var isEnough = properties.GetInt(moneyType) >= needCount;
        if (isEnough == m_isEnough)
            return;
        m_isEnough = isEnough;
        m_label.Color = isEnough ? m_color : new Color(1, 0, 0);
    }
}
