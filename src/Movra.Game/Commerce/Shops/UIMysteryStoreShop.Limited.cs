using static Movra.Game.ConfigManager;

namespace Movra.Game;

// The shops with daily limits: one takes soul dust and pearls, the other is for VIPs.
public partial class UIMysteryStoreShop
{
    private int m_decompose_shop_type = 2;
    private JsonTree? m_vipData;

    private UIToggleEx DecomposePages => xWidget<UIToggleEx>("DecomposeInfo/Toggle");

    private string DecomposeCurrency => m_decompose_shop_type == 2 ? "SS" : "MP";

    private void ShowDecomposeShop()
    {
        var currency = DecomposeCurrency;
        var owned = Items.GetItemCount(DecomposeCurrency);
        SetText("pearls", NumberFormat.Grouped(Items.GetItemCount("MP")));
        var offers = Table("decompose_store").SubTrees()
            .Where(offer => offer.Row.GetInt("type") == m_decompose_shop_type);
        GetWareList("DecomposeInfo").Fill(offers, (cell, offer) =>
        {
            var item = offer.Row.GetString("item");
            var need = offer.Row.GetInt("need");
            var left = Shop.GetDecomposeShopItemCurTimes(offer.Key);
            cell.SetText("label_curTimes",
                $"[{(left > 0 ? "6CD14F" : "EF7865")}]{left}[-][6CD14F]/{offer.Row.GetInt("limit")}[-]");
            new ShopCell(cell).Show(item, offer.Row.GetInt("num"), $"[FFDE00]{ShopCell.OwnedText(item)}[-]")
                .ShowBuyButton(currency, need, () =>
                {
                    if (Items.GetItemCount(currency) < need)
                        ShowMessage(Shortage.GetNotEnoughMessage(currency));
                    else if (left < 1)
                        ShowMessage("msg_Soldout_Daily");
                    else
                        UIExchangeItems.ShowUI(item, currency, 1, left, need, choice =>
                            Shop.DecomposeShopBuy(offer.Key, choice.GetInt("selectNums"),
                                _ => ShowDecomposeShop()));
                }, owned >= need);
        });
    }

    private void LoadVip()
    {
        ShowVipShop();
        Shop.RequesetVIPShop(WhileOpen(reply =>
        {
            m_vipData = reply;
            if (reply.GetInt("reset_time") < 1)
            {
                CloseUI();
                return;
            }
            Object.CountDown("CountDownInfo", reply.GetInt("reset_time"), CloseUI);
            ShowVipShop();
        }));
    }

    private void ShowVipShop()
    {
        UIVIP.ShowStanding(xSubObject("topInfo"));
        if (m_vipData is { } vipData)
            GetWareList("VIPStoreInfo").Fill(Table("vip_store").SubTrees(),
                (cell, offer) => ShowVipOffer(cell, offer.Key, offer.Row, vipData));
    }

    private void ShowVipOffer(SceneObject cell, string id, JsonTree row, JsonTree vipData)
    {
        var (bought, limit) = (vipData.GetInt("store." + id), row.GetInt("buy_limit"));
        var isLocked = Store.GetInt("user_info.vip_lv") < row.GetInt("need_vip");
        var ware = new ShopCell(cell).Show(row.GetString("item"), row.GetInt("num"),
            isLocked ? "" : NameValue("word_Purchase", NumberFormat.Fraction(bought, limit)),
            (int)MathF.Round(row.GetFloat("discount") * 100));
        if (isLocked)
            ware.ShowUnavailable(Text("VIP_unlocked_lv", row.GetInt("need_vip")), isGrey: false);
        else if (bought >= limit)
            ware.ShowUnavailable(Text("ship_function_3"), isGrey: true);
        else
            ware.ShowBuyButton("D", row.GetInt("sell_price"), () => UIBuyItemsExtend.ShowUI(
                UIBuyItemsExtend.TableType.vip_store, id, row.GetInt("num"), limit - bought, reply =>
                {
                    vipData.SetInt("store." + id, Math.Min(limit, bought + reply.GetInt("s_count")));
                    ShowVipShop();
                }, Vector3.Zero));
    }
}
