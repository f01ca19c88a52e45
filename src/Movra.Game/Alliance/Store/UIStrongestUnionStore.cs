/*
 * Fills the alliance store from a configuration table and passes purchases on to the shop
 * controller. Opening the screen selects the first tab, whose listener draws the page. The same
 * drawing runs again when the bag or the alliance's coins change and after a purchase, so the tab
 * selected at that moment decides which offers appear.
 */
namespace Movra.Game;

/// <summary>The store that sells items for alliance coins.</summary>
public class UIStrongestUnionStore : XUnionUI
{
    private static readonly string[] s_pages = ["SpecialBtn", "ResBtn", "BattleBtn", "SpeedBtn"];

    protected override bool IsForMembers => true;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");

    public static void Show() => Open("StrongestUnionStoreUI");

    public static List<JsonTree> GetStoreItem(string page) =>
        [.. ConfigManager.GetConfig(GlobalManager.IS_NEW_MAP ? "union_store" : "union_store1").SubTrees()
            .Select(static offer => offer.Row).Where(offer => offer.GetString("page") == page)];

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Tabs.SetTab(s_pages[0]);
    }

    public void UpdataStoreList(string page) => xWidget<XList>("wares").Refill(GetStoreItem(page), (card, offer) =>
    {
        var (id, count) = (offer.GetString("item"), offer.GetInt("num"));
        var item = UnionTexts.GetItemRow(id);
        card.SetText("name", XColorTable.ItemQualityToBBCode(item.GetInt("quality")) + Text(item.GetString("name")));
        card.SetText("num", ShopCell.OwnedText(id));
        card.SetText("ScoreNum", offer.GetInt("need_score"));
        card.GetWidget<XZubViewBox>("vb").SetItem(id, count);
        card.OnTap("BuyBtn", () => Player.Need<ZubShopController>().GroupBuyItem(count, id, _ =>
        {
            // The reply can come after the screen has been destroyed, when there is no tab left to
            // draw.
            if (this != null)
                DrawPage();
        }));
    });

    public void UpdateCurrencyUI() =>
        SetText("ConsumeCurrency/num", UnionTexts.FormatAmount(Union.group, "group_gold"));

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(DrawPage);
        RedrawOn(DrawPage, BagPath, "group.group_gold");
        OnTap("AddBtn", () =>
        {
            CloseUI();
            Union.GetMyUnionInfo(static reply =>
                UIStrongestUnionHelp.Show(reply.GetInt("group.reset_time"), checkCount: false));
        });
    }

    private void DrawPage()
    {
        // The table counts pages from 1 in the order of s_pages, so "ResBtn", at index 1, shows
        // page "2"; reordering the array would swap pages.
        UpdataStoreList($"{Array.IndexOf(s_pages, Tabs.currentTab!.Object.Name) + 1}");
        UpdateCurrencyUI();
    }
}
