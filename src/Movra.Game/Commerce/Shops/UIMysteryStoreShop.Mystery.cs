using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;
using static Movra.Game.ZubShopController;

namespace Movra.Game;

// The mystery shop: random goods, each sold only once.
public partial class UIMysteryStoreShop
{
    private JsonTree m_mysteryData = JsonTree.Empty;

    private static int RefreshPrice => Table("kelda_rule").GetInt("mystery_fresh_cost");

    private bool IsOutOfRefreshes => GlobalManager.IS_NEW_MAP && m_mysteryData.GetInt("lastRefreshNum") < 1;

    private static bool CanPay(string currency, int price, bool showTip)
    {
        if (currency == "D")
            return Shop.CheckDiamondEnough(price, showTip);
        var isEnough = currency != "M" || Store.GetInt64("user_info.score.M") >= price;
        if (!isEnough && showTip)
            ShowMessage(Shortage.GetNotEnoughMessage("M"));
        return isEnough;
    }

    /// <summary>
    /// Whether the item is equipment that one of the player's heroes could use: he wears nothing in that slot, or
    /// something weaker.
    /// </summary>
    private static bool IsUsefulEquipment(string item)
    {
        if (Row("item", item).GetInt("type") != (int)ZUBITEM_TYPE.EQUIPMENT_MILITARY)
            return false;
        var piece = Row("hero_eq", item).GetSubJsonTree("0") ?? JsonTree.Empty;
        var strength = ZubItemController.GetEquipStrength(item, 0);
        return Player.GetHeroController().GetOwnHeros(static _ => true)
            .Any(hero => hero.GetInt("hero_type") == piece.GetInt("hero_type")
                && (HeroController.GetHeroEquip(hero, piece.GetInt("pos")) is not { } worn
                    || ZubItemController.GetEquipStrength(worn) < strength));
    }

    private void LoadMystery(bool isRefresh) => Shop.GetMysteryStoreView(isRefresh, WhileOpen(reply =>
    {
        m_mysteryData = reply;
        ShowMysteryShop();
    }));

    private void RefreshMystery()
    {
        if (m_mysteryData.IsEmpty)
            LoadMystery(isRefresh: false);
        else if (IsOutOfRefreshes)
            ShowMessage("msg_update_max", true);
        else
        {
            // Remembers the offers, because they may be replaced automatically before the player confirms.
            var offers = m_mysteryData;
            Shop.UseDiamond(RefreshPrice, () => LoadMystery(isRefresh: true), null, EUseDiamondTipFlag.NONE,
                true, true, () => $"{m_mysteryData}" == $"{offers}");
        }
    }

    private void ShowMysteryShop()
    {
        var panel = xSubObject("refreshG");
        panel.CountDown("itemstroe_time", SecondsUntil(m_mysteryData.GetInt("e_t")), () =>
            LoadMystery(isRefresh: false));
        panel.SetActive("iconNum", GlobalManager.IS_NEW_MAP && !IsOutOfRefreshes);
        panel.SetText("iconNum", m_mysteryData.GetInt("lastRefreshNum"));
        panel.SetText("diamon", RefreshPrice);
        panel.GetWidget<Sprite>("btn_refresh").SetGrey(IsOutOfRefreshes);
        GetWareList("MythShopInfo")
            .Fill(Enumerable.Range(1, m_mysteryData.GetSubJsonTree("list")?.Count ?? 0), ShowMysteryOffer);
    }

    private void ShowMysteryOffer(SceneObject cell, int grid)
    {
        var entry = m_mysteryData.GetSubJsonTree("list." + grid)!;
        var (item, count) = GetCounts(entry.GetSubJsonTree("item"))[0];
        var (currency, price, ratio) =
            (entry.GetString("currency"), entry.GetInt("price"), entry.GetFloat("discount", 1));
        var ware = new ShopCell(cell).Show(item, count, "", ratio < 1 ? (int)(ratio * 100) : null);
        cell.SetActive("news", IsUsefulEquipment(item));
        if (entry.GetInt("bought") != 0)
        {
            ware.ShowUnavailable(Text("ship_function_3"), isGrey: true);
            return;
        }
        ware.ShowBuyButton(currency, price, () =>
        {
            if (CanPay(currency, price, true))
                ConfirmPurchase(EUseDiamondTipFlag.MYSTERY_STORE_ITEM, (currency, price), null,
                    () => Shop.BuyMysteryItems(grid, WhileOpen(_ =>
                    {
                        entry["bought"] = 1;
                        ShowMysteryShop();
                    })), () => $"{m_mysteryData.GetObject("list." + grid)}" == $"{entry}");
        }, CanPay(currency, price, false));
    }

    /// <summary>Opens the campaign, where the player can win silver.</summary>
    private void OpenCampaign()
    {
        if (Player.GetMainlineController().GetLatestChapter() is null)
            return;
        UICloudLoading.Show(true, static _ =>
        {
            WeakGuideManager._guideHero = new JsonTree();
            UIFunctionButton.Open("BARRIERALL");
        });
        CloseUI();
    }
}
