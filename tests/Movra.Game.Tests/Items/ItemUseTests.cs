/*
 * Uses items through the client's own methods and screens and lets the loopback server carry out
 * the requests. Many tests compare the client's store with a fresh copy of the server's data,
 * because the client updates its amounts from replies and the two could drift apart. Requests take
 * time, so the tests wait for a changed amount, a closed screen or an idle request manager before
 * they check anything. Others cover the questions and messages that come before an item is used.
 */
namespace Movra.Game.Tests.Items;

/// <summary>Tests the effects of using items, with the loopback server.</summary>
public sealed class ItemUseTests() : PlayerTest("""
    {"maincity":{"building_list":{"1":{"build_lv":6}}},"a_power":495,
     "bagView":{"item_list":{"RES_G1":1,"RESUP1":1,"WATER1":1,"EQ_BOX":1,"UNITY_BOX":1,"ANCIENT_BOX":1,"GEM_BOX":1,"SOLDIER_BOX":1,
       "MOUNT_BOX3":1,"MOUNT_BOX4":1,"HEP_TIME":1,"M_TIME":1,"DUST_TIME":1,"SOUL_BOX":1,"D_BOX":1,"LORD_EQ_BOX":1,"HERO_UP_BOX":1,
       "STONE1":11,"STONE2":21,"GATHER_24":1,"WEIGHT_24":1,"RESEARCH_24":1,"ARMYATK_24":1,"ARMYDEF_24":1,"SHIELD_24":1,"RES_W3":9,"SPD4":9}}}
    """)
{
    [Fact]
    public void Each_type_of_item_is_used_up_once_for_the_client_and_for_the_server()
    {
        string[] itemIds =
        [
            "RES_G1", "RES_W1", "RESUP1", "WATER1", "CRYSTAL_BOX", "EQ_BOX", "UNITY_BOX", "ANCIENT_BOX", "VIPT1",
            "VIPS1", "RANDOM_PACK", "GEM_BOX", "SOLDIER_BOX", "GIFT_BOX", "MOUNT_BOX3", "MOUNT_BOX4", "HEP_TIME",
            "M_TIME", "DUST_TIME", "SOUL_BOX", "D_BOX", "MILITARY_BOX", "LORD_EQ_BOX", "HERO_UP_BOX", "LEXP1",
            "STONE1", "STONE2", "GATHER_24", "WEIGHT_24", "RESEARCH_24", "RESG3_R", "ARMYATK_24", "SHIELD_8",
        ];
        foreach (var id in itemIds)
        {
            // Read before the use. Some items are used in larger portions than one, so the
            // expected rest depends on the item's use_num.
            var remaining = GetOwnedCount(id) - Items.GetItemCfg(id)!.GetInt("use_num", 1);
            Items.bagUseItem(id, 0, null);
            if (IsOpen("UseItemsUI"))
                Click(Screen("UseItemsUI"), "use");
            // Waits for the reply and for the dialog to close, as the next item would otherwise
            // meet a pending request or an open dialog.
            WaitFor(() => GetOwnedCount(id) <= remaining && !GlobalManager.requestMgr.isBusy && !IsOpen("UseItemsUI"));
            // The id is part of both tuples so that a failure names the item.
            Assert.Equal((id, remaining), (id, GetOwnedCount(id)));
        }
        // What is left of STONE1 is less than one portion, so a message must appear instead of a
        // request.
        Items.bagUseItem("STONE1", 0, null);
        WaitForMessage(Shortage.GetNotEnoughMessage("STONE1"));

        // Fetches the server's state anew. Equal amounts here mean that no use was counted twice
        // or missed on one side.
        var serverData = Request("IndexAction.run").res;
        foreach (var path in (string[])["bagView.item_list", "user_info.score"])
            Assert.Equal(ListAmounts(serverData.GetSubJsonTree(path)!), ListAmounts(Store.GetSubJsonTree(path)!));
        foreach (var path in (string[])["lord.lv", "lord.exp", "user_info.vip_time", "user_info.vip_score",
            "churchView.water"])
            Assert.Equal((path, serverData.GetInt(path)), (path, Store.GetInt(path)));
        Assert.Equal(0.25f, Player.GetZubBuffController().GetTimeBuffValue(BuffKeys.R_YIELD));

        // Sorted, because the two trees may list the same goods in a different order.
        static IEnumerable<string> ListAmounts(JsonTree goods) =>
            goods.GetKeys().Select(id => $"{id}:{goods.GetInt(id)}").Order(StringComparer.Ordinal);
    }

    /// <summary>Uses more speed-ups than the remaining time needs, as may happen if a request is delayed.</summary>
    [Fact]
    public void Superfluous_speed_ups_are_not_used_up()
    {
        Assert.Equal("ok", Request("BuildingAction.buildingUpgrade", "build_idu", 2, "queue", 1).error);
        // Asks for 5 items although one finishes the construction. The amount falls from 9 to 8,
        // so the other four stay in the bag.
        Items.UseBuildingSpeedItems("2", "SPD4", 5, 1, null, 1);
        WaitFor(() => GetOwnedCount("SPD4") < 9 && !GlobalManager.requestMgr.isBusy);
        Assert.Equal(8, GetOwnedCount("SPD4"));

        Assert.Equal("ok", Request("BuildingAction.trainSoldier",
            "build_idu", 41, "soldier_id", "S1", "num_soldier", 10, "quick", 0).error);
        Items.UseSpeedItems("SPD4", 5, 2, "41", "", null, 3);
        WaitFor(() => GetOwnedCount("SPD4") < 8 && !GlobalManager.requestMgr.isBusy);
        // The training again takes one of 5 items, and the server must have kept the rest as well.
        Assert.Equal((7, 7), (GetOwnedCount("SPD4"), Request("IndexAction.run").res.GetInt("bagView.item_list.SPD4")));
    }

    [Fact]
    public void The_player_must_confirm_replacing_a_buff_releasing_prisoners_and_wasting_energy()
    {
        // The first buff has to be active, or the second would have nothing to replace and no
        // question would appear.
        Items.bagUseItem("ARMYATK_24", 0, null);
        WaitFor(() => GetOwnedCount("ARMYATK_24") == 0);
        Items.bagUseItem("ARMYDEF_24", 0, null);
        Answer("increase_limit_2", "word_cancel");
        // After cancelling, the item must still be there.
        Assert.Equal(1, GetOwnedCount("ARMYDEF_24"));

        // The question about prisoners depends on this number, so it is set directly in the
        // client's store.
        Store.SetInt("jail_num", 1);
        Items.bagUseItem("SHIELD_24", 0, null);
        Answer("Maincity_1_5", "word_ok");
        WaitFor(() => Player.GetZubBuffController().GetShieldTime() > 0);

        Items.bagUseItem("EN1", 515, null);
        Click(Screen("UseItemsUI"), "use");
        Answer("EN_max_tips", "word_ok");
        WaitFor(() => Player.GetMainActorController().energy == 515);
        // Accepting the waste uses up one EN1 and leaves the other.
        Assert.Equal(1, GetOwnedCount("EN1"));
    }

    /// <summary>
    /// The texts show 50,000 in stock and 20,000 per package. For 95,000, two packages give 90,000,
    /// so three are suggested. For 40,000 the stock is enough, yet the minimum is 1. For 900,000
    /// all 9 owned packages give 230,000, shown in another colour because it is too little.
    /// </summary>
    [Theory]
    [InlineData(95_000, 3, "110,000[-]/95,000")]
    [InlineData(40_000, 1, "70,000[-]/40,000")]
    [InlineData(900_000, 9, "[C83B3B]230,000[-]/900,000")]
    public void The_suggested_number_of_packages_covers_the_need(int neededAmount, int expectedCount,
        string expectedText)
    {
        UIUseItems.ShowUI("RES_W3", GetOwnedCount("RES_W3"), neededAmount, true, null);
        var quantityDialog = Screen("UseItemsUI");
        Assert.Equal(expectedCount, quantityDialog.xWidget<XNumSelectProcessBar>("NumSelectBar").curNum);
        Assert.EndsWith(expectedText, quantityDialog.xLabel("resNeed").Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Moving_the_city_costs_an_item_or_else_diamonds()
    {
        Items.bagUseItem("TRANSFER_RANDOM", 0, null);
        MoveCity();
        // The first move used up the item and left the diamonds alone.
        Assert.Equal((0, 1000), (GetOwnedCount("TRANSFER_RANDOM"), GetOwnedCount("D")));

        UIResetLordGenius.Show("TRANSFER_RANDOM", "TRANSFER_RANDOM", null);
        Assert.True(Screen("ResetLordGeniusUI").xSubObject("needResIcon").ActiveSelf);
        MoveCity();
        // Without an item, the second move costs 200 of the 1000 diamonds.
        Assert.Equal(800, GetOwnedCount("D"));
        // The server chooses the new place, so the client must have taken over the same
        // coordinates.
        Assert.Equal(GetPosition(Request("IndexAction.run").res.GetSubJsonTree("lord")!),
            GetPosition(Store.GetSubJsonTree("lord")!));

        void MoveCity()
        {
            var positionBefore = GetPosition(Store.GetSubJsonTree("lord")!);
            Click(Screen("ResetLordGeniusUI"), "ResetBtn");
            WaitFor(() => !IsOpen("ResetLordGeniusUI"));
            Assert.NotEqual(positionBefore, GetPosition(Store.GetSubJsonTree("lord")!));
            Host.Run(4);
        }

        static (int, int) GetPosition(JsonTree lord) => (lord.GetInt("x"), lord.GetInt("y"));
    }

    [Fact]
    public void A_gift_code_works_once()
    {
        var diamonds = GetOwnedCount("D");
        Redeem("nonsense");
        WaitForMessage("msg_gift_code_unknown");
        // The code is accepted in lower case and counts as used when it is repeated in capitals,
        // so case makes no difference.
        Redeem("welcome");
        WaitFor(() => !IsOpen("GiftCodeUI"));
        Assert.Equal((diamonds + 200, 5), (GetOwnedCount("D"), GetOwnedCount("SPD3")));
        Redeem("WELCOME");
        WaitForMessage("msg_gift_code_used");
        // A refused code changes no amounts and leaves the screen open for another try, whereas an
        // accepted one closes it.
        Assert.Equal((diamonds + 200, true), (GetOwnedCount("D"), IsOpen("GiftCodeUI")));

        void Redeem(string code)
        {
            UIGiftCode.Show();
            var screen = Screen("GiftCodeUI");
            screen.xWidget<Engine.Widgets.TextInput>("ExchangeInpute1").Text = code;
            Click(screen, "ExchangeBtn1");
        }
    }

    [Fact]
    public void Two_presses_activate_the_peace_shield_once()
    {
        var (buffController, replies) = (Player.GetZubBuffController(), 0);
        // Waits, because the minimum interval between two requests also applies right after the client's start.
        Host.Run(3);
        buffController.RequestSetPeaceBuff(_ => replies++);
        // Adds 10 to make the two callbacks distinguishable: a total of 1 shows that just the
        // first press was answered.
        buffController.RequestSetPeaceBuff(_ => replies += 10);
        WaitFor(() => replies > 0);
        Assert.Equal((1, true), (replies, buffController.IsPeaceState()));
        buffController.RequestDelPeaceBuff();
        WaitFor(() => !buffController.IsPeaceState());
    }

    [Theory]
    [InlineData(5, "notice_paix_01")]
    [InlineData(0, "notice_release_prisoner")]
    public void The_player_is_asked_about_allied_troops_or_prisoners_before_the_shield_starts(int troops,
        string question)
    {
        var buffController = Player.GetZubBuffController();
        // Changes the embassy's reply on its way to the client, so that the number of allied
        // troops is the one of the test case, without a real ally.
        Player.Need<ZubMsgDispatch>().RegisterHandler(
            ZubMsgNo.ACK_EMBASSY_HELP, Items,
            e => e.ps.SetSubJsonTreeList("helpFormation.soldier", [JsonTree.Create("v", troops)]));
        // Replaces the server's reply with one that lists a prisoner, since the player has none
        // there.
        Faults.AddHttpFault("WorldwarAction.prisonView",
            new Server.Fault.Text("""{"msg":"ok","info":{"jailList":[{"uid":"2"}]}}"""));
        // There is a prisoner in both cases. With 5 troops the question is nevertheless the one
        // about the troops, so they come first.
        Store.SetInt("jail_num", 1);
        Host.Run(3);
        buffController.RequestSetPeaceBuff(null);
        Screen("MessageBox");
        // The shield must not start while the question is still open.
        Assert.False(buffController.IsPeaceState());
        Answer(question, "word_ok");
        // One answer is enough in both cases: the shield starts and the prisoners are released.
        WaitFor(() => buffController.IsPeaceState() && Store.GetInt("jail_num") == 0);
    }
}
