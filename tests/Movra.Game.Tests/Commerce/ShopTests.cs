using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

public class ShopTests() : PlayerTest("""
    {"bagView":{"item_list":{"FS3":20,"H1S":30,"H3S":4}},"maincity":{"building_list":{"1":{"build_lv":10}}},
     "user_info":{"vip_lv":1,"vip_score":190,"score":{"D":9000,"M":90000,"W":900000,"S":900000,"I":900000,"R":900000,"G":900000}}}
    """)
{
    private const string ShopScreen = "MysteryStoreShopUI";

    [Fact]
    public void Purchases_in_every_shop_leave_client_and_server_with_the_same_goods()
    {
        UIMain.Show(false);
        Click(Screen("UIMainUI").xSubObject("MORE").NeedInChildren<Button>().Object);
        Click(Screen("OtherUI").xSubObject("DIAMOND2").NeedInChildren<Button>().Object);
        AssertSpends("FS3", () => Buy("PreferentialShopInfo", "2/BuyBtn"), () =>
            Click(Screen("BuyItemMessageBox"), "btn2"));

        Click(Screen(ShopScreen), "MythShop");
        Buy("MythShopInfo", "buy_btn");
        AgreeToPrice();
        Assert.False(FindInFirstWare("MythShopInfo", "buy_btn").ActiveSelf);
        Assert.Equal("msg_code_324", Request("ShopAction.buyMysteryItems", "grid", 1).error);

        (string, string, string)[] shopTabs = [("Shop", "ShopInfo", "BuyItemsUI"),
            ("VIPShop", "VIPStoreInfo", "BuyItemsExtendUI")];
        foreach (var (tab, panelName, dialog) in shopTabs)
        {
            Click(Screen(ShopScreen), tab);
            AssertSpends("D", () => Buy(panelName, "buy_btn"), () => Click(Screen(dialog), "use"), AgreeToPrice);
        }
        Assert.EndsWith("1/10", FindInFirstWare("VIPStoreInfo", "ownNum").Need<Label>().Text);

        Click(Screen(ShopScreen), "DecomposeShop");
        Click(Screen(ShopScreen), "DiamondResInfo/AddBtn");
        var decomposeScreen = Screen("DecomposeShopUI");
        Click(decomposeScreen, "btnDecompose");
        WaitForMessage("Maincity_136");
        Click(decomposeScreen.xWidget<XList>("ContainerItems")[0].Object.Need("zub_viewbox_80"));
        decomposeScreen.xWidget<XList>("ContainerSelected")[0].GetWidget<TextInput>("nums").Handlers[0]("25");
        Click(decomposeScreen.xWidget<XList>("ContainerItems")[1].Object.Need("zub_viewbox_80"));
        Host.Run(0.1f);
        decomposeScreen.xWidget<XList>("ContainerSelected")[1].GetWidget<TextInput>("nums").Handlers[0]("99");
        // Updates another item in the bag, which must not change the amounts that the player has entered.
        Store.UpdatePropertySet(new JsonTree { ["bagView.item_list.FS3"] = GetOwnedCount("FS3") });
        Host.Run(0.1f);
        AssertSpends("H1S", () => Click(decomposeScreen, "btnDecompose"));
        Assert.Equal((5, 0, 25 * 10 + 4 * 30), (GetOwnedCount("H1S"), GetOwnedCount("H3S"), GetOwnedCount("SS")));
        decomposeScreen.CloseUI();
        AssertSpends("SS", () => Buy("DecomposeInfo", "buy_btn"), () => Click(Screen("ExchangeItemsUI"), "use"));
        Assert.Equal(
            (1, 9), (GetOwnedCount("MP"), Player.Need<ZubShopController>().GetDecomposeShopItemCurTimes("MP")));
        Screen(ShopScreen).CloseUI();

        UIShipShop.Show();
        Click(Screen("ShipShopUI").xWidget<XList>("items")[0].Object.Need("buy"));
        WaitFor(() => !Screen("ShipShopUI").xWidget<XList>("items")[0].Object.Need("lock").ActiveSelf);
        // Locks all other offers, so that nothing is left on sale.
        var offers = Screen("ShipShopUI").xWidget<XList>("items");
        for (var i = 1; i < offers.count; i++)
        {
            Click(offers[i].Object.Need("lock"));
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        }
        Assert.False(Player.GetGuideController().IsNeedHandle("boatView"));
        Screen("ShipShopUI").CloseUI();

        UIBuyGemBox.Show();
        AssertSpends("D", () => Click(Screen("BuyGemBoxUI"), "GEM_BOX2/Add"), () =>
            Click(Screen("BuyGemBoxUI"), "BuyBtn"));
        AssertSpends("D", () => Player.Need<VIPController>().AddVipPoint("VIPS1", 1, 1, true, null));
        Assert.Equal(("2", 2, 1),
            (Screen("VIPLevelUpUI").xLabel("CurrentVIP").Text, GetOwnedCount("VIPS1"), GetOwnedCount("GEM_BOX2")));

        var clientGoods = ListGoods(Store.m_jsonTree);
        Assert.Equal(ListGoods(Request("IndexAction.run").res), clientGoods);
    }

    [Fact]
    public void Offers_that_failed_to_load_are_requested_again_by_the_same_buttons()
    {
        var errorReply = new Fault.ErrorCode("msg_code_4");
        Faults.AddHttpFault("ShopAction.dailyDealView", errorReply);
        UIMysteryStoreShop.Show(UIMysteryStoreShop.ShopConst.PreferentialShop);
        Click(Screen(ShopScreen), "refreshInfo/btn_refresh");
        Assert.NotNull(FindInFirstWare("PreferentialShopInfo", "1/BuyBtn"));
        Screen(ShopScreen).CloseUI();

        Faults.AddHttpFault("ShopAction.heroDiamondView", errorReply);
        UIHeroRaise.Show("SelectedPack");
        Assert.False(Screen("HeroRaiseUI").xSubObject("Offers").ActiveSelf);
        Click(Screen("HeroRaiseUI"), "ToggleInfo/List/SelectedPack");
        Assert.True(Screen("HeroRaiseUI").xSubObject("Offers").ActiveSelf);
    }

    [Fact]
    public void Refreshes_are_limited_and_invalid_purchases_are_refused()
    {
        for (var i = 0; i < 10; i++)
            Assert.Equal("ok", Request("ShopAction.dailyDealRefresh").error);
        Assert.Equal(9000 - 10 - 20 - 30 - 40 - 50, Request("IndexAction.run").res.GetInt("user_info.score.D"));
        var unlistedOffers = ConfigManager.Table("daily_store_item").GetKeys()
            .Except(Request("ShopAction.dailyDealView").res.GetStringList("list"));
        (string Action, object[] Form, string Code)[] refusedRequests =
        [
            ("ShopAction.dailyDealRefresh", [], "msg_code_323"),
            ("ShopAction.dailyDealBuy", ["id", unlistedOffers.First(), "buy_type", 1], "msg_impossible_check"),
            ("ShopAction.resolveStoreBuy", ["id", "MP", "num", 11], "msg_Soldout_Daily"),
            ("ShopAction.resolveStoreBuy", ["id", "MP", "num", -1], "msg_impossible_check"),
            ("ShopAction.resolveStoreBuy", ["id", "MP", "num", 10], "msg_code_1412"),
            ("ItemAction.resolveEquip", ["item", JsonTree.Create("FS3", 1)], "msg_impossible_check"),
            ("ItemAction.resolveEquip", ["item", JsonTree.Create("H1S", 31)], "msg_code_1412"),
            ("ShopAction.buyDiamond", ["type", "412"], "msg_cantPay"),
            ("ShopAction.buyDiamond", ["type", "801"], "msg_cantPay"),
        ];
        Assert.All(refusedRequests, request => Assert.Equal(request.Code, Request(request.Action, request.Form).error));
    }

    [Fact]
    public void Shop_tables_contain_existing_items_and_the_price_that_is_charged()
    {
        var diamondShopRows = ((string[])["diamond_store_FB", "diamond_store_FB1"]).SelectMany(GetRows).ToList();
        Assert.All(diamondShopRows, row => Assert.Equal(
            (row.GetString("item"), ConfigManager.GetConfig("item_sell", row.GetString("item"))?.GetInt("D_purchase")),
            (row.GetString("item"), row.GetInt("need_diamond"))));
        var soldItems = ((string[])["daily_store_item", "decompose_store", "vip_store"]).SelectMany(GetRows)
            .Select(row => row.GetString("item"));
        var itemsInPacks = GetRows("f_lottery_list").SelectMany(pool => pool.Values.Cast<JsonTree>())
            .Concat(GetRows("payment_pc_h5"))
            .SelectMany(row => row.GetSubJsonTree("item")?.GetKeys() ?? []);
        Assert.All(soldItems.Concat(itemsInPacks),
            id => Assert.NotNull(ConfigManager.GetConfig("item", id) ?? ConfigManager.GetConfig("hero", id)));

        static IEnumerable<JsonTree> GetRows(string table) => ConfigManager.Table(table).Values.Cast<JsonTree>();
    }

    [Theory]
    [InlineData("free_time", 90, "1")]
    [InlineData("array_increase", null, "0")]
    [InlineData("10_spd_build", 0.05f, "5%")]
    public void Vip_privileges_are_shown_in_their_units(string key, object? value, string expectedText) =>
        Assert.Equal(expectedText, VIPController.GetValue(key, value));

    private static string ListGoods(JsonTree player) => string.Join(' ',
        from path in (string[])["bagView.item_list", "user_info.score"]
        from id in player.GetSubJsonTree(path)!.GetKeys().Order()
        where player.GetInt($"{path}.{id}") > 0
        select (id, player.GetInt($"{path}.{id}")));

    private SceneObject FindInFirstWare(string panelName, string name) =>
        Screen(ShopScreen).xSubObject(panelName).GetWidget<XList>("Wares")[0].Object.Need(name);

    private void Buy(string panelName, string buttonName) => Click(FindInFirstWare(panelName, buttonName));

    private void AssertSpends(string currency, params Action[] steps)
    {
        var oldAmount = GetOwnedCount(currency);
        Array.ForEach(steps, step => step());
        WaitFor(() => GetOwnedCount(currency) < oldAmount && !GlobalManager.requestMgr.isBusy, 20);
    }
}
