namespace Movra.Game;

/// <summary>The market: whom one knight could marry.</summary>
public class UILoverChildProposeList : MatchScreen
{
    /// <summary>A refresh that is overdue isn't asked for more often.</summary>
    private const int MinSeconds = 10;

    private int m_price;
    private JsonTree m_market = JsonTree.Empty;

    public static void Show(string id) => Open("LoverChildProposeListUI", "id", id);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("RefreshBtn", () =>
        {
            if (!Lord.checkMoney("D", m_price, true))
                return;
            // They can have been renewed by themselves while the question stood open.
            var matches = m_market;
            Spend(m_price, ZubShopController.EUseDiamondTipFlag.REFRESH_PROPOSE,
                () => Lovers.RequestRefreshMarriage(ShownId, WhileOpen(Fill)), () => m_market == matches);
        });
    }

    protected override void Draw()
    {
        xWidget<XList>("list").Clear();
        ShowPrice(0);
        Lovers.RequestWholeMarriageView(ShownId, WhileOpen(Fill));
    }

    private void ShowPrice(int refreshes) =>
        SetText("price", m_price = Rules.GetInt("first_fresh") + Rules.GetInt("fresh_add") * refreshes);

    private void Fill(JsonTree market)
    {
        m_market = market;
        ShowPrice(market.GetInt("RefreshCount"));
        xWidget<XCountdown>("timeLab").StartCountdown(Math.Max(MinSeconds, market.GetInt("RefreshMarriageTime") - Now),
            Draw, false);
        FillMatches(market, (row, knight) =>
            row.Need("btn").SetListener(() => ConfirmMatch(knight, () => UISelectMarriageItem.Show(ShownId, knight))));
    }
}
