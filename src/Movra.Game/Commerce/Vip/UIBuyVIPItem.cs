/*
 * Fills one list for two tabs, with items of type VIP_ACTIVATION or VIP_SCORE depending on the
 * current tab's name. Draw only selects the tab passed to Show and leaves the filling to DrawTab,
 * the listener set in OnStart. Changes to the bag redraw the list, which renews the counts and the
 * values captured by each row's button.
 */
using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>
/// Lists the items that bring VIP time or points. Tapping an item uses it, and buys it first if the player has none.
/// </summary>
public class UIBuyVIPItem : ShopScreen
{
    public UIBuyVIPItem() => modal = MODAL_TYPE.MODAL;

    private UIToggleEx m_tab => xWidget<UIToggleEx>("Tabs");

    private bool IsActivation => m_tab.currentTab?.Name == "VIPActive";

    /// <param name="tabName">"VIPActive" or "VIPPoint".</param>
    public static void Show(string tabName) =>
        UIMgr.instance.ShowUI("BuyVIPItemUI", JsonTree.Create("tabName", tabName));

    protected override void OnStart()
    {
        base.OnStart();
        m_tab.SetListener(DrawTab);
        RedrawOn(DrawTab, BagPath);
    }

    protected override void Draw() => m_tab.SetTab(Args.GetString("tabName"));

    private void DrawTab() => xWidget<XList>("ItemList").Fill(
        Items.GetItemIDsByType((int)(IsActivation ? enItemType.VIP_ACTIVATION : enItemType.VIP_SCORE)), (row, id) =>
        {
            var owned = Items.GetItemCount(id);
            var price = Row("item_sell", id).GetInt("D_purchase");
            row.FillBox("VB", id, owned);
            row.SetText("Name", ItemName(id));
            row.SetText("Desc", Text("item_desc_" + id));
            row.SetActive("UseLabel", owned > 0);
            row.SetActive("DiamondPanel", owned < 1);
            row.SetText("NeedDiamond", price);
            row.OnTap("Btn", () => Use(id, owned > 0, price));
        });

    /// <summary>
    /// The third argument is 1 only if the player has none of the item. Diamonds matter only in
    /// that case: with a price of 50, 49 diamonds lead to the recharge prompt, while 50 are enough.
    /// </summary>
    private void Use(string id, bool isOwned, int price)
    {
        var vip = Player.Need<VIPController>();
        if (!isOwned && Diamonds < price)
            UIMgr.instance.ShowOKCancelMessageBox(Text("word_whetherRecharge"), UIStoredValue.Show, null);
        else if (IsActivation)
            vip.ActivateVIP(id, 1, isOwned ? 0 : 1, true, Done);
        else
            vip.AddVipPoint(id, 1, isOwned ? 0 : 1, true, Done);

        static void Done(JsonTree reply) => ShowMessage("word_suOperation");
    }
}
