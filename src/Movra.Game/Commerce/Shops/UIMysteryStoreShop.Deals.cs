using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

// The daily deals.
public partial class UIMysteryStoreShop
{
    private JsonTree m_deals = JsonTree.Empty;

    private void LoadDeals() => Shop.DailyDealView(WhileOpen(ShowDeals));

    private void ShowDeals(JsonTree reply)
    {
        m_deals = reply;
        DailyDeal.Show(GetWareList("PreferentialShopInfo"), reply, static ratio => $"{MathF.Round(ratio * 100)}%",
            deal => ConfirmPurchase(ZubShopController.EUseDiamondTipFlag.DAILY_DEAL_ITEM, deal.CurrencyPrice,
                deal.ItemPrice,
                () => deal.Buy(LoadDeals)));

        var rules = Table("daily_store_rule");
        var panel = xSubObject("refreshInfo");
        var paidRefreshes = reply.GetInt("reset");
        var freeLeft = rules.GetInt("store_free_refresh_num") - reply.GetInt("free_reset");
        var totalLeft = rules.GetInt("store_refresh_time") - reply.GetInt("free_reset") - paidRefreshes;
        var price = rules.GetInt($"store_refresh_price.{paidRefreshes + 1}");
        panel.SetActive("iconNum", freeLeft > 0);
        panel.SetText("iconNum", freeLeft);
        panel.SetActive("price", freeLeft == 0 && totalLeft > 0);
        panel.SetText("diamon", price);
        panel.CountDown("itemstroe_time", SecondsUntil(reply.GetInt("next_ref_time")), LoadDeals);
        panel.OnTap("btn_refresh", () =>
        {
            if (totalLeft < 1)
                ShowMessage("msg_code_323");
            else if (freeLeft > 0)
                Refresh(reply);
            else
                UIBuyItemMessageBox.Show("D", price, Text("castle_upgradeImm"), Refresh,
                    isStillValid: () => $"{m_deals}" == $"{reply}");
        });

        void Refresh(JsonTree answer) => Shop.DailyDealRefresh(_ => LoadDeals());
    }
}
