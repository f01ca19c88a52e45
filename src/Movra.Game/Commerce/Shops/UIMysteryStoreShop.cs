using static Movra.Game.ItemTable;
using static Movra.Game.ZubShopController;

namespace Movra.Game;

/// <summary>Five shops in one screen, each with its own tab.</summary>
public partial class UIMysteryStoreShop : ShopScreen
{
    private static readonly (string Name, string Root, string Title, string? Feature)[] s_shops =
    [
        (ShopConst.PreferentialShop, "PreferentialShopInfo", "get_way_20", "DIAMOND"),
        (ShopConst.MythShop, "MythShopInfo", "word_MESTERYSTORE", null),
        (ShopConst.Shop, "ShopInfo", "word_SHOP", "DIAMOND"),
        (ShopConst.DecomposeShop, "DecomposeInfo", "word_DECOMPOSE_SHOP", "DECOMPOSE_SHOP"),
        (ShopConst.VIPShop, "VIPStoreInfo", "shop_vip_title", null),
    ];

    private string m_curShopType = "";

    private UIToggleEx Tabs => xWidget<UIToggleEx>("ToggleInfo/List");

    private UIToggleEx CataloguePages => xWidget<UIToggleEx>("ShopInfo/Toggle");

    public static void Show(string shopType)
    {
        if (Array.Find(s_shops, shop => shop.Name == shopType).Feature is not { } feature || CheckUnlocked(feature))
            UIMgr.instance.ShowUI("MysteryStoreShopUI", JsonTree.Create("ShopType", shopType));
    }

    /// <summary>Shows how much the player has of the current shop's currencies.</summary>
    [Callable]
    public void UpdateResources()
    {
        if (m_curShopType == ShopConst.DecomposeShop)
            ShowCurrency("DiamondResInfo", "SS", UIDecomposeShop.Show);
        else
            ShowCurrency("DiamondResInfo", "D", UIStoredValueNew.Show);
        var secondCurrency =
            m_curShopType switch { ShopConst.MythShop => "M", ShopConst.PreferentialShop => "FS3", _ => null };
        SetActive("GoldResInfo", secondCurrency is not null);
        if (secondCurrency is not null)
            ShowCurrency("GoldResInfo", secondCurrency, secondCurrency == "M"
                ? OpenCampaign : UIStoredValueNew.ShowDiamonds);
    }

    /// <summary>Switches to another shop, if it is unlocked.</summary>
    public void OnClick(string name)
    {
        var chosen = Array.Find(s_shops, shop => shop.Name == name);
        if (chosen.Feature is { } feature && !CheckUnlocked(feature))
        {
            Tabs.SetClickState(m_curShopType);
            return;
        }
        m_curShopType = name;
        Tabs.SetClickState(name);
        SetText("title", chosen.Title is { } title ? Text(title) : "");
        foreach (var shop in s_shops)
            SetActive(shop.Root, shop.Name == name);
        UpdateResources();
        switch (name)
        {
            case ShopConst.PreferentialShop:
                LoadDeals();
                break;
            case ShopConst.MythShop:
                LoadMystery(isRefresh: false);
                break;
            case ShopConst.Shop:
                CataloguePages.SetTab("SpecialBtn");
                break;
            case ShopConst.DecomposeShop:
                DecomposePages.SetClickState("btn" + DecomposeCurrency);
                Shop.GetDecomposeShopViewData(_ => ShowDecomposeShop());
                break;
            case ShopConst.VIPShop:
                LoadVip();
                break;
        }
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("HeroRaiseUI", "RefreshView");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() => OnClick(Tabs.currentTab!.Name));
        CataloguePages.SetListener(() =>
        {
            ShowCatalogue();
            xWidget<ScrollView>("ShopInfo").ResetPosition();
        });
        DecomposePages.SetListener(() =>
        {
            m_decompose_shop_type = DecomposePages.currentTab!.Name == "btnMP" ? 1 : 2;
            ShowDecomposeShop();
            xWidget<ScrollView>("DecomposeInfo").ResetPosition();
        });
        OnTap("refreshG/btn_refresh", RefreshMystery);
        // Lets the refresh button request the daily deals if they haven't arrived. Once they have, the button gets its
        // normal action.
        OnTap("refreshInfo/btn_refresh", LoadDeals);
        OnTap("GetScore", UIStoredValueNew.Show);
        RedrawOn(OnPossessionsChanged, "user_info.score", BagPath);
        RedrawOn(ShowVipShop, "user_info.vip_score", "user_info.vip_lv");
        // The daily limits of these shops start again.
        Listen(ZubActivityController.NewDay, () =>
        {
            if (m_curShopType is ShopConst.MythShop or ShopConst.DecomposeShop)
                OnClick(m_curShopType);
        });
    }

    protected override void Draw() => OnClick(Args.GetString("ShopType"));

    /// <summary>
    /// Asks the player to confirm a price before he buys. Buys at once if he has turned off this question for today.
    /// </summary>
    private static void ConfirmPurchase(
        EUseDiamondTipFlag purpose, (string Id, int Count) money, (string Id, int Count)? item, Action buy,
        Func<bool>? isUnchanged = null)
    {
        if (IsDiamondTipSilenced(purpose))
        {
            buy();
            return;
        }
        var question = Text(item is null ? "use_D_tips1" : "msg_use_diamond");
        UIBuyItemMessageBox.Show(ItemIcon(money.Id), money.Count, question, answer =>
        {
            if (answer.GetBool("checkbox_value"))
                SilenceDiamondTip(purpose);
            buy();
        }, true, item is { } paid ? ItemIcon(paid.Id) : "", item?.Count ?? 0, isUnchanged);
    }

    /// <summary>Updates the current shop after the player's money or items have changed.</summary>
    private void OnPossessionsChanged()
    {
        UpdateResources();
        if (m_curShopType == ShopConst.Shop)
            ShowCatalogue();
        else if (m_curShopType == ShopConst.MythShop && !m_mysteryData.IsEmpty)
            ShowMysteryShop();
        else if (m_curShopType == ShopConst.DecomposeShop)
            ShowDecomposeShop();
    }

    private XList GetWareList(string root) => xSubObject(root).GetWidget<XList>("Wares");

    private void ShowCatalogue() =>
        ShopCell.ShowCatalogue(GetWareList("ShopInfo"), CataloguePages.currentTab!.Name, ShowCatalogue);

    private void ShowCurrency(string slot, string id, Action onAdd)
    {
        var counter = xSubObject(slot);
        counter.SetSprite("CoinIcon", ItemIcon(id));
        counter.SetText("num", NumberFormat.Grouped(Items.GetAllKindsItemCount(id)));
        counter.OnTap("AddBtn", onAdd);
    }

    public static class ShopConst
    {
        public const string MythShop = nameof(MythShop);
        public const string Shop = nameof(Shop);
        public const string PreferentialShop = nameof(PreferentialShop);
        public const string DecomposeShop = nameof(DecomposeShop);
        public const string VIPShop = nameof(VIPShop);
    }
}
