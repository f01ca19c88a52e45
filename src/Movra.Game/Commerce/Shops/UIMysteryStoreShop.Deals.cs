using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

// The daily deals.
public partial class UIMysteryStoreShop
{
    private JsonTree m_deals = JsonTree.Empty;

    private void LoadDeals() => Shop.DailyDealView(WhileOpen(RefreshPreferentialShop));

    private void RefreshPreferentialShop(JsonTree view)
    {
        m_deals = view;
        DailyDeal.Show(GetWareList("PreferentialShopInfo"), view, static ratio => $"{MathF.Round(ratio * 100)}%",
            deal => Confirm(ZubShopController.EUseDiamondTipFlag.DAILY_DEAL_ITEM, deal.CurrencyPrice, deal.ItemPrice,
                () => deal.Buy(LoadDeals)));

        var rules = Table("daily_store_rule");
        var panel = xSubObject("refreshInfo");
        var paid = view.GetInt("reset");
        var freeLeft = rules.GetInt("store_free_refresh_num") - view.GetInt("free_reset");
        var totalLeft = rules.GetInt("store_refresh_time") - view.GetInt("free_reset") - paid;
        var price = rules.GetInt($"store_refresh_price.{paid + 1}");
        panel.SetActive("iconNum", freeLeft > 0);
        panel.SetText("iconNum", freeLeft);
        panel.SetActive("price", freeLeft == 0 && totalLeft > 0);
        panel.SetText("diamon", price);
        panel.CountDown("itemstroe_time", SecondsUntil(view.GetInt("next_ref_time")), LoadDeals);
        panel.OnTap("btn_refresh", () =>
        {
            if (totalLeft < 1)
                ShowMessage("msg_code_323");
            else if (freeLeft > 0)
                Refresh(view);
            else
                UIBuyItemMessageBox.Show("D", price, Text("castle_upgradeImm"), Refresh,
                    isStillValid: () => $"{m_deals}" == $"{view}");
        });

        void Refresh(JsonTree answer) => Shop.DailyDealRefresh(_ => LoadDeals());
    }
}
