namespace Movra.Game;

/// <summary>The marriage market, which lists possible partners for one knight.</summary>
public class UILoverChildProposeList : MarriageScreen
{
    /// <summary>
    /// The minimum time between two automatic reloads, so that an overdue refresh doesn't cause constant requests.
    /// </summary>
    private const int MinReloadSeconds = 10;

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
            // Doesn't pay for a refresh if the list was refreshed automatically while the confirmation was open.
            var marketAtClick = m_market;
            ConfirmPrice(m_price, ZubShopController.EUseDiamondTipFlag.REFRESH_PROPOSE,
                () => Lovers.RequestRefreshMarriage(ShownId, WhileOpen(Fill)), () => m_market == marketAtClick);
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
        xWidget<XCountdown>("timeLab")
            .StartCountdown(Math.Max(MinReloadSeconds, market.GetInt("RefreshMarriageTime") - Now),
            Draw, false);
        FillPartners(market, (row, knight) =>
            row.Need("btn")
                .SetListener(() => ConfirmMarriage(knight, () => UISelectMarriageItem.Show(ShownId, knight))));
    }
}
