using Movra.Engine.Assets;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Commerce;

/// <summary>Tests buying packs with play money: the payment, the goods and the next offer.</summary>
public class OfferTests : PlayerTest
{
    public OfferTests() : base("""{"maincity":{"building_list":{"1":{"build_lv":4}}}}""")
    {
        ResourceManager.clientConfig = JsonTree.Parse(AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        Player.GetZubPropController().InitLoginProperty(Store.m_jsonTree);
    }

    [Fact]
    public void A_payment_brings_goods_vip_points_and_the_next_offer()
    {
        UIMain.Show(false);
        Click(Screen("UIMainUI"), "TopArea/Resources/D/BtnAdd");
        Click(Screen("StoredValueNewUI"), "ButtomInfo/BuyBtn");
        AgreeToPay();
        Assert.Equal("2", Screen("VIPLevelUpUI").xLabel("CurrentVIP").Text);
        Screen("VIPLevelUpUI").CloseUI();
        Assert.Equal((2400, 10), (GetOwnedCount("D"), GetOwnedCount("CALL_REEL2")));
        WaitFor(() =>
            Screen("StoredValueNewUI").xWidget<XList>("ActivityList")[0].GetWidget<Label>(
                "title").Text != "Dragon's Hoard");
        Screen("StoredValueNewUI").CloseUI();

        (string, string, int)[] offerSeries = [("GIFT", "FirstStoredUI", 3), ("KINGDOM_SALE", "KingdomSaleUI", 2)];
        foreach (var (feature, screen, packCount) in offerSeries)
        {
            UIFunctionButton.OpenWindow(feature, null);
            for (var i = 0; i < packCount; i++)
            {
                Player.Need<ZubShopController>().purchase_time = 0;
                Click(WaitForQueuedScreen(screen), "ImmediatlyStoredBtn");
                AgreeToPay();
                Click(WaitForQueuedScreen("FirstStoredRewardUI"), "getBtn");
            }
            Assert.False(Player.GetFeatureController().CheckFeatureIsUnlock(feature));
        }
        var serverData = Request("IndexAction.run").res;
        Assert.Equal((1, false), (serverData.GetInt("payment_first.quick_fn"), serverData.ContainsKey("kingdomSale")));
        Assert.Equal(serverData.GetInt("user_info.vip_score"), Store.GetInt("user_info.vip_score"));
    }

    [Fact]
    public void The_first_purchase_brings_a_gift_that_waits_to_be_claimed()
    {
        UIMain.Show(false);
        Player.Need<ZubShopController>().BuyPack("101");
        AgreeToPay();
        WaitFor(() => Player.GetFeatureController().CheckFeatureIsUnlock("FIRST_GIFT"));
        Click(Screen("UIMainUI"), "topList/FIRST_GIFT/Icon");
        Click(Screen("FirstPaymentGiftUI"), "Get");
        WaitFor(() => !IsOpen("FirstPaymentGiftUI"));

        Assert.False(Player.GetFeatureController().CheckFeatureIsUnlock("FIRST_GIFT"));
        var serverData = Request("IndexAction.run").res;
        Assert.All((JsonTree[])[Store.m_jsonTree, serverData],
            player => Assert.NotNull(player.GetSubJsonTree("heroView.had.H3")));
        Assert.Equal(serverData.GetInt("bagView.item_list.SPD4"), GetOwnedCount("SPD4"));
    }

    [Fact]
    public void Double_taps_buy_a_pack_only_once()
    {
        UIMain.Show(false);
        UIFunctionButton.OpenWindow("GIFT", null);
        var buyButton = WaitForQueuedScreen("FirstStoredUI").xSubObject("ImmediatlyStoredBtn");
        TapTwice(buyButton);
        WaitFor(() => IsOpen("PlayMoneyUI"));
        Host.Run(0.1f);
        TapTwice(UIMgr.instance.GetUI("PlayMoneyUI")!.Need("BuyBtn"));
        Assert.True(IsOpen("PlayMoneyUI"), "the payment was confirmed before anyone could read it");
        Screen("PlayMoneyUI");
        TapTwice(UIMgr.instance.GetUI("PlayMoneyUI")!.Need("BuyBtn"));
        PointerEvents.Current.ClickOn(buyButton);
        Click(WaitForQueuedScreen("FirstStoredRewardUI"), "getBtn");
        WaitForQueuedScreen("FirstStoredUI");
        Assert.False(IsOpen("PlayMoneyUI"));
        Assert.Equal(("412", 1140), (Store.GetString("payment_first.quick_id"), GetOwnedCount("D")));

        static void TapTwice(SceneObject button)
        {
            for (var i = 0; i < 2; i++)
                PointerEvents.Current.ClickOn(button);
        }
    }

    [Theory]
    [InlineData("AVENGER", Offers.Revenge)]
    [InlineData("RESTORE", Offers.Recovery)]
    public void A_beaten_player_can_buy_all_packs_of_his_offer(string feature, string offerKind)
    {
        UIMain.Show(false);
        Screen("UIMainUI");
        InTransaction(tx => new Offers(tx.GetPlayer(1)).OpenAfterDefeat(offerKind));
        WaitFor(() => Player.GetFeatureController().CheckFeatureIsUnlock(feature));
        for (var remainingPacks = 3; remainingPacks > 0; remainingPacks--)
        {
            var oldPack = GetCurrentPack();
            if (!IsOpen("FlashSaleUI"))
                UIFunctionButton.OpenWindow(feature, null);
            Player.Need<ZubShopController>().purchase_time = 0;
            Click(WaitForQueuedScreen("FlashSaleUI"), "ImmediatlyStoredBtn");
            AgreeToPay();
            WaitFor(() => GetCurrentPack() != oldPack, 20);
            Host.Run(0.3f);
            UIMgr.instance.CloseUI("VIPLevelUpUI");
        }
        Assert.False(IsOpen("FlashSaleUI") || Player.GetFeatureController().CheckFeatureIsUnlock(feature));

        (string, int) GetCurrentPack() => (Store.GetString("revenge_pay.pay_id"), Store.GetInt("restore_pay.buy_num"));
    }

    [Fact]
    public void A_web_order_fires_the_events_of_a_payment()
    {
        var (payController, events) = (Player.AddComponent<PayController>(), new List<string>());
        foreach (var name in (string[])["pay_server_ok", "onRechargeLimitHero"])
            Game.eventService.SetEventListener(name, Game, e => events.Add($"{name} {e.ps.GetString("c_order_id")}"));
        payController.AddWebOrder(JsonTree.Create("order_id", "1_web"));
        WaitFor(() => events.Count > 1, 20);
        Assert.Equal(["pay_server_ok 1_web", "onRechargeLimitHero 1_web"], events);
    }

    [Fact]
    public void Lists_for_channels_contain_only_packs_that_can_still_be_bought()
    {
        ResourceManager.serverConfig["recharge_shop_id"] = "north";
        var table = ConfigManager.Table("recharge");
        table.frozen = false;
        foreach (var (id, row) in (ValueTuple<string, string>[])[
            ("dear", "'price':9"), ("cheap", "'price':2"), ("first", "'price':50,'order':1"),
            ("card", "'price':3,'mcard':1"), ("super", "'price':4,'mcard':2"),
            ("sold", "'price':5,'buy_times':1,'version':2"), ("renewed", "'price':6,'buy_times':1,'version':3"),
            ("fund", "'price':7,'tag2':1,'unit':'$'"), ("gift", "'price':8,'tag2':3")])
            table[id] = JsonTree.Parse($"{{'id':'{id}','recharge_shop_id':'north',{row}}}".Replace('\'', '"'));
        foreach (var id in (string[])["sold", "renewed", "cheap"])
            Store.SetSubJsonTree("pay.history." + id, JsonTree.Create("times", 1, "version", 2));

        Assert.Equal("first cheap card renewed fund gift dear", JoinIds(PayController.GetAllSkuList()));
        Assert.Equal("first cheap card renewed dear", JoinIds(PayController.GetActiveSkuList()));
        Assert.Equal("$ 7", PayController.GetOpenServerFundPrice());

        static string JoinIds(List<JsonTree> rows) => string.Join(' ', rows.Select(row => row.GetString("id")));
    }

    [Theory]
    [InlineData("saved")]
    [InlineData("delivered")]
    [InlineData("polled")]
    public void A_purchase_arrives_once_even_if_the_program_is_killed(string lastStep)
    {
        var (pay, order) = (Player.GetPayController(), ConfigManager.Row("payment_pc_h5", "411").Clone());
        order["recharge_id"] = "411";
        Request("ShopAction.buyDiamond", "type", "411");
        if (lastStep != "polled")
            pay.StopAllRoutines();
        pay.RequestPay(order);
        AgreeToPay();
        WaitFor(() => order.GetString("client_status") == (lastStep == "polled" ? "poll_server" : "wait_verify"));
        pay.StopAllRoutines();
        Assert.DoesNotContain("sign=", Player.Need<PlayerLocalStorageController>().GetString("order_0"));
        if (lastStep == "delivered")
            Run<GetResult>(Game.http.GetAsync(order.GetString("get_req")));

        var restartedPlayer = EnterGame();
        var properties = restartedPlayer.GetPropController();
        WaitFor(() => restartedPlayer.GetPayController().GetOrder(order.GetString("c_order_id")) is null
            && properties.GetInt("payment_first.quick_id") == 412);

        Assert.All((JsonTree[])[properties.m_jsonTree, Request("IndexAction.run").res], player =>
            Assert.Equal((1140, 10, 20),
            (player.GetInt("user_info.score.D"), player.GetInt("bagView.item_list.H13S"),
                player.GetInt("user_info.vip_score"))));
    }

    [Fact]
    public void A_returning_player_finds_his_offer()
    {
        Store.SetInt("back_payment_open", 1);
        Assert.True(Player.GetFeatureController().CheckFeatureIsUnlock("BACK"));
        UIFunctionButton.OpenWindow("BACK", null);
        Assert.False(WaitForQueuedScreen("NewServerTipsUI").xSubObject("okBtn").ActiveSelf,
            "there is no kingdom to enter");
    }

    [Fact]
    public void Only_payment_addresses_from_the_settings_are_requested()
    {
        var order = JsonTree.Create("order_id", "1_x");
        Player.GetPayController().AddWebOrder(order);
        Player.GetPayController().RequestServerVerification("1_x", "https://elsewhere.invalid/ok");
        WaitFor(() => order.GetString("client_status") == "pay_fail", 10);
    }

    [Theory]
    [InlineData("""{"mode":"a","default":true,"lang":"Klingon"},{"mode":"b"}""", "b")]
    [InlineData("""{"mode":"a","level_range":[10,20]},{"mode":"b","level_range":[1,19]},{"mode":"c","pay_times":1}""",
        "a")]
    [InlineData("""{"mode":"a"},{"mode":"b","utc_offset":7},{"mode":"c","langs":["Klingon"]},{"mode":"d"}""", "a d")]
    public void Payment_methods_are_filtered_for_the_player(string modes, string expectedModes)
    {
        Store.SetInt("level", 20);
        var options = JsonTree.Parse($$"""{"pay_filter":true,"support_pay":[{{modes}}]}""")!;
        Assert.Equal(expectedModes,
            string.Join(' ', PayModeSelectBridge.GetChannels(options).Modes.Select(mode => mode.GetString("mode"))));
    }

    /// <summary>Waits until a queued screen opens, and closes the VIP level-up screen if that opens first.</summary>
    private XUI WaitForQueuedScreen(string screen)
    {
        WaitFor(() =>
        {
            UIMgr.instance.CloseUI("VIPLevelUpUI");
            return IsOpen(screen);
        }, 20);
        return Screen(screen);
    }
}
