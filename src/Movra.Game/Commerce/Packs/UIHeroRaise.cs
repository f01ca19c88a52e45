/*
 * Sends each tab choice through OnTab: the packs tab loads its offers into this screen, while
 * "MythShop" and "Tavern" open screens of their own. m_currentTab and m_hasPacks decide whether a
 * tap has any effect. m_hasPacks becomes true only when a reply arrives, so until then another tap
 * on the packs tab repeats the request. After a delivery, the base class calls UpdateUI, which
 * reloads the packs.
 */
namespace Movra.Game;

/// <summary>Offers several ways to strengthen heroes: special packs, the shop and the tavern.</summary>
public class UIHeroRaise : PackScreen
{
    private const string PacksTab = "SelectedPack";

    private static readonly Color s_unselectedColor = Color.FromBytes(183, 163, 123);

    private string? m_currentTab;
    private bool m_hasPacks;

    private UIToggleActionEx m_toggleEx => xWidget<UIToggleActionEx>("ToggleInfo/List");

    public static void Show(string viewName) =>
        UIMgr.instance.ShowUI("HeroRaiseUI", JsonTree.Create("viewName", viewName));

    [Callable]
    public void RefreshView() => m_toggleEx.SetTab(PacksTab);

    public override void UpdateUI() => Shop.GetHeroRaiseInfo(WhileOpen(reply =>
    {
        m_hasPacks = true;
        SetActive("Offers", true);
        xWidget<XPackPages>("Offers")
            .ShowOffers(XPackPage.GetKnownOffers(reply), Store.GetString("themeActivity.theme_item_id"), UpdateUI);
    }));

    protected override void OnStart()
    {
        base.OnStart();
        m_toggleEx.SetListener(OnTab, static (button, isChosen) =>
        {
            button.Object.SetActive("Select", isChosen);
            button.Object.GetWidget<Sprite>("Icon").Color = isChosen ? Color.White : s_unselectedColor;
        });
    }

    protected override void Draw()
    {
        (m_currentTab, m_hasPacks) = (null, false);
        // Stays hidden until UpdateUI has a reply to show.
        SetActive("Offers", false);
        m_toggleEx.SetTab(Args.GetString("viewName"));
        ResendPurchases();
    }

    private void OnTab(string name)
    {
        // Ignores a tap on the current tab, unless the tab's packs haven't arrived yet.
        if (name == m_currentTab && (name != PacksTab || m_hasPacks))
            return;
        m_currentTab = name;
        switch (name)
        {
            // Once the packs are there, no case matches, so returning to this tab keeps the list
            // without a new request.
            case PacksTab when !m_hasPacks:
                UpdateUI();
                break;
            case "MythShop":
                UIMysteryStoreShop.Show(UIMysteryStoreShop.ShopConst.PreferentialShop);
                break;
            case "Tavern":
                UIPubLottery.Show();
                break;
        }
    }
}
