namespace Movra.Game;

/// <summary>Packs on offer, one page at a time, over a bar that sells the one in the middle.</summary>
public class XPackPages : XUIBehaviour
{
    private List<JsonTree> m_activityList_data = [];

    /// <summary>The page that is shown, or will be once there are pages.</summary>
    [NotInTemplate]
    public int m_curPage { get; set; }

    private UICenterXListOnScrollView Pager => xWidget<UICenterXListOnScrollView>("ActivityList");

    private Pack? Centred =>
        m_activityList_data.ElementAtOrDefault(m_curPage) is { } offer ? new Pack(offer.GetString("id")) : null;

    /// <param name="over">Runs when the time of one of them is up.</param>
    public void UpdateActivityList(List<JsonTree> offers, string theme, StdCallbackFunc over)
    {
        m_activityList_data = offers;
        xWidget<XList>("ActivityList").Fill(offers, (page, offer) => page.Need<XPackPage>().Show(offer, theme, over));
        m_curPage = Math.Clamp(m_curPage, 0, Math.Max(0, offers.Count - 1));
        UpdateSelectActivity();
        // The pages have their places once they are laid out.
        NextFrameOnce("centre", _ => Pager.CenterPageIndex(m_curPage, instant: true));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Pager.SetListener((_, _, page) =>
        {
            m_curPage = page;
            UpdateSelectActivity();
        });
        Object.OnTap("btn_next", Pager.CenterNext);
        Object.OnTap("btn_next_big", Pager.CenterNext);
        Object.OnTap("btn_pre", Pager.CenterPre);
        Object.OnTap("btn_pre_big", Pager.CenterPre);
        Object.OnTap("ButtomInfo/BuyBtn", () =>
        {
            if (Centred is { } pack)
                GlobalManager.main_actor!.Need<ZubShopController>().BuyPack(pack.Id);
        });
    }

    private void UpdateSelectActivity()
    {
        Object.SetActive("AllSelectedPackBuy", Centred is null);
        Object.SetActive("ButtomInfo", Centred is not null);
        Centred?.ShowPrices(xSubObject("ButtomInfo/BuyBtn")!);
        ShowSide("next", "ContainerNext", m_activityList_data.Count - 1 - m_curPage);
        ShowSide("pre", "ContainerPre", m_curPage);
    }

    private void ShowSide(string side, string container, int pages)
    {
        Object.SetText("label_" + side, pages);
        Object.SetActive(container, pages > 0);
        Object.SetActive($"btn_{side}_big", pages > 0);
    }
}
