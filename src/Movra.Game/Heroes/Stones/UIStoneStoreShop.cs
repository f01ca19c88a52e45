/*
 * Shows one card for each soul stone offer and lets the player buy stones with diamonds. Show
 * fetches the offers before it opens the dialog, and Draw passes them to ShowView, which stores a
 * copy in m_data and starts the countdown to the next offers. UpdataCardList rebuilds the cards
 * from m_data and the player's current heroes and items. A purchase changes m_data through BuyIng
 * and redraws, while the end of the countdown requests a whole new view.
 */
namespace Movra.Game;

/// <summary>Sells the soul stones of a few heroes for diamonds. The offers change daily.</summary>
public class UIStoneStoreShop : HeroDialog
{
    private const int StonesPerPurchase = 5, MaxStar = 5;

    /// <summary>
    /// The offers on display. Its entries under "list", "price_arr" and "can_buy_arr" are numbered
    /// from 1. ShowView replaces the tree, whereas BuyIng changes it in place.
    /// </summary>
    private JsonTree m_data = JsonTree.Empty;

    private static ZubShopController Shop => Player.Need<ZubShopController>();

    public static void Show() => Shop.GetSoulStoneView(static view => UIMgr.instance.ShowUI("StoneStoreShopUI", view));

    /// <summary>
    /// Whether the hero needs no more soul stones: it has all stars at the highest quality, or the player has the
    /// stones for the last star.
    /// </summary>
    public static bool IsMaxQualityStar(JsonTree hero)
    {
        var (quality, maxQuality, star) =
            (hero.GetInt("quality", 1), Heroes.MaxQualityOf(hero), hero.GetInt("star", 1));
        // Below the highest quality the answer is false whatever the stars, because raising the
        // quality lies still ahead.
        if (quality != maxQuality)
            return quality > maxQuality;
        // At the highest quality, five stars suffice. Four stars count only if the bag covers the
        // cost of the fifth, and with three stars the answer is false however many stones there
        // are.
        return star == MaxStar || star == MaxStar - 1
            && Items.GetItemCount(hero.GetString("soulstone")) >= HeroController.GetStoneCost(hero.GetString("id"),
                quality, MaxStar);
    }

    public void RequstShowSoulStone() => Shop.GetSoulStoneView(WhileOpen(ShowView));

    /// <summary>Buys the soul stones of an offer.</summary>
    public void BuyIng(int index) => Shop.BuySoulStone(index, WhileOpen(reply =>
    {
        // The reply covers only the offer just bought, so its next price and remaining purchases
        // are written over the old ones. The redraw then gives the buy button a handler with the
        // new price.
        m_data.SetInt($"price_arr.{index}", reply.GetInt("next_diamond"));
        m_data.SetInt($"can_buy_arr.{index}", reply.GetInt("can_buy_num"));
        UpdataCardList();
        ShowMessage("word_PS");
    }));

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (ReadOnlySpan<string>)["heroView.had", "bagView.item_list"])
            RedrawOn(UpdataCardList, path);
    }

    protected override void Draw() => ShowView(Args);

    private static void UpdataSlider(SceneObject card, JsonTree hero, bool isOwned, out bool isFull)
    {
        // An owned hero with 2 stars needs the cost of star 3; for a hero not yet owned, it is the
        // cost of the star in its row, or of star 1.
        var needed = HeroController.GetStoneCost(hero.GetString("id"), hero.GetInt("quality", 1),
            hero.GetInt("star", 1) + (isOwned ? 1 : 0));
        var held = Items.GetItemCount(hero.GetString("soulstone"));
        var isMaxed = IsMaxQualityStar(hero);
        isFull = isMaxed || held >= needed;
        // With 5 of 20 stones the bar stands at 0.25; with 20 it is full. A cost of 0 also counts
        // as full, which keeps it out of the division.
        card.GetWidget<ProgressBar>("slider").Value = isFull ? 1 : (float)held / needed;
        card.SetText("sliderLabel", isMaxed ? "Max" : needed == 0 ? held : NumberFormat.Fraction(held, needed));
        card.SetActive("add", !isFull);
        card.SetActive("upgrade", isFull && needed != 0);
        card.SetActive("upgrade_bule", needed == 0);
    }

    private void ShowView(JsonTree view)
    {
        // Copied because BuyIng writes into m_data, which would otherwise change the caller's
        // tree.
        m_data = view.Clone();
        xWidget<XCountdown>("soulstone_time").StartCountdown(Math.Max(0, m_data.GetInt("next_ref_time") - Now),
            RequstShowSoulStone);
        UpdataCardList();
    }

    private void UpdataCardList()
    {
        foreach (var (index, card) in xSubObject("midG").GetSubObjects().Index())
        {
            // Cards count from 0 but offers from 1, so the first card shows "list.1". A card whose
            // offer leads to no hero is hidden.
            var offer = Row("f_stonestore_item", m_data.GetString($"list.{index + 1}"));
            var hero = HeroController.GetHeroCfgByStoneId(offer.GetString("item"));
            card.SetActive(hero is not null);
            if (hero is not null)
                UpdataCard(card, index + 1, Heroes.GetHeroByID(hero.GetString("id")) ?? hero);
        }
    }

    private void UpdataCard(SceneObject card, int offerNumber, JsonTree hero)
    {
        var id = hero.GetString("id");
        var figure = card.GetWidget<XModelPreviewer>("heroMode");
        card.SetText("name",
            $"[F7C691]{Text(hero.GetString("name"))} ({HeroController.GetHeroGradeName(hero.GetInt("grade"), true)})[-]");
        figure.prefixAnimName = "Win";
        // Shrinks the figure, so that it still fits into the card when it leaps with a raised sword.
        figure.PreviewModel(hero.GetString("res_path"), hero.GetFloat("scale", 1) * 0.66f, "");
        figure.Object.SetListener(() => UIHero.Show(id, null, false));
        card.GetWidget<XZubViewBox>("zubVb").SetItem(hero.GetString("soulstone"), 1);
        UpdataSlider(card, hero, Heroes.IsOwnHero(id), out var isFull);
        card.Need("cricle_btn").SetListener(() => OpenHeroUpgrade(hero, isFull));

        // Remembers the tree that this card was drawn from. If ShowView replaces m_data while the
        // player is still confirming, the check below compares the texts of both trees and returns
        // false if the offers differ.
        var shownOffers = m_data;
        var (price, remainingPurchases) =
            (m_data.GetInt($"price_arr.{offerNumber}"), m_data.GetInt($"can_buy_arr.{offerNumber}"));
        card.SetText("diamon", price);
        card.SetText("buyTimes", Text("StoneStore_Purchases") + remainingPurchases);
        card.SetText("stoneCount_g/time", $"X{(remainingPurchases < 1 ? 0 : StonesPerPurchase)}");
        card.GetWidget<Button>("buy_btn").SetEnabled(remainingPurchases >= 1);
        card.Need("buy_btn").SetListener(() =>
        {
            // Refuses before any diamonds are involved if the hero has no more use for the stones.
            if (IsMaxQualityStar(hero))
                ShowMessage("building_num");
            else
                Shop.UseDiamond(price, () => BuyIng(offerNumber),
                    Text("StoneStore_Tips2", NumberFormat.Grouped(price), StonesPerPurchase),
                    ZubShopController.EUseDiamondTipFlag.STONE_STORE, true, true, () =>
                        $"{m_data}" == $"{shownOffers}");
        });
    }

    private void OpenHeroUpgrade(JsonTree hero, bool isFull)
    {
        var id = hero.GetString("id");
        var canRaiseQuality = hero.GetInt("quality") < Heroes.MaxQualityOf(hero);
        if (!Heroes.IsOwnHero(id))
        {
            // The order of the cases matters: a hero must be owned before it can improve, and one
            // with five stars needs a higher quality before further stars. Below five stars with
            // too few stones, the tap does nothing.
            UIAllHeroList.Show();
        }
        else if (canRaiseQuality && hero.GetInt("star") >= MaxStar)
        {
            UIHeroQualityBreach.Show(id, null, false);
            CloseUI();
        }
        else if (canRaiseQuality && isFull)
        {
            UIHeroUpgradeStar.Show(id, null);
        }
    }
}
