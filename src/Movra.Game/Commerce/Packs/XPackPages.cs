namespace Movra.Game;

/// <summary>Shows the packs on offer, one on each page. A bar below the pages sells the current pack.</summary>
public class XPackPages : XUIBehaviour
{
    private List<JsonTree> m_offers = [];

    /// <summary>The index of the current page. Can be set before there are pages.</summary>
    [NotInTemplate]
    public int m_curPage { get; set; }

    private UICenterXListOnScrollView Pager => xWidget<UICenterXListOnScrollView>("ActivityList");

    private Pack? CurrentPack =>
        m_offers.ElementAtOrDefault(m_curPage) is { } offer ? new Pack(offer.GetString("id")) : null;

    /// <param name="onExpired">Called when the time of an offer is up.</param>
    public void ShowOffers(List<JsonTree> offers, string theme, StdCallbackFunc onExpired)
    {
        m_offers = offers;
        xWidget<XList>("ActivityList")
            .Fill(offers, (page, offer) => page.Need<XPackPage>().Show(offer, theme, onExpired));
        m_curPage = Math.Clamp(m_curPage, 0, Math.Max(0, offers.Count - 1));
        UpdateCurrentPackBar();
        // Waits for the next frame, because the pages only have their final positions after the next layout.
        NextFrameOnce("centre", _ => Pager.CenterPageIndex(m_curPage, instant: true));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Pager.SetListener((_, _, page) =>
        {
            m_curPage = page;
            UpdateCurrentPackBar();
        });
        Object.OnTap("btn_next", Pager.CenterNext);
        Object.OnTap("btn_next_big", Pager.CenterNext);
        Object.OnTap("btn_pre", Pager.CenterPre);
        Object.OnTap("btn_pre_big", Pager.CenterPre);
        Object.OnTap("ButtomInfo/BuyBtn", () =>
        {
            if (CurrentPack is { } pack)
                GlobalManager.main_actor!.Need<ZubShopController>().BuyPack(pack.Id);
        });
    }

    private void UpdateCurrentPackBar()
    {
        Object.SetActive("AllSelectedPackBuy", CurrentPack is null);
        Object.SetActive("ButtomInfo", CurrentPack is not null);
        CurrentPack?.ShowPrices(xSubObject("ButtomInfo/BuyBtn")!);
        UpdatePageButtons("next", "ContainerNext", m_offers.Count - 1 - m_curPage);
        UpdatePageButtons("pre", "ContainerPre", m_curPage);
    }

    private void UpdatePageButtons(string side, string container, int pageCount)
    {
        Object.SetText("label_" + side, pageCount);
        Object.SetActive(container, pageCount > 0);
        Object.SetActive($"btn_{side}_big", pageCount > 0);
    }
}
