/*
 * Works through the bag, the list of speed-ups and their quantity dialogs by clicking as a player
 * would, then compares item counts, resources and end times with the starting data in the
 * constructor. The speed-up screen doesn't use items itself: it hands the choice to the callback
 * given to `UIUseSpeedItem.Show`, which records it or passes it to the city controller. Two tests
 * therefore open that screen with invented end times, while another starts a real construction.
 * Helpers such as `Screen` and `Click` come from the base class.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Items;

/// <summary>Tests the bag and the speed-up screens with the loopback server.</summary>
public sealed class BagScreenTests() : PlayerTest("""
    {"bagView":{"item_list":{"RES_W1":1,"RES_W2":5,"GIFT_BOX":1,"SPDB4":2,"SPDB1":3}},
     "maincity":{"building_list":{"1":{"build_lv":4},"2":{"build_lv":4}}},
     "user_info":{"score":{"D":1000,"W":900000,"R":900000,"S":900000,"I":900000,"G":900000}}}
    """)
{
    [Fact]
    public void A_single_package_is_used_at_once_and_for_several_the_player_chooses_a_number()
    {
        var player = Player;
        var (store, itemController) = (player.GetPropController(), player.GetZubItemController());
        // Both later checks count from this amount, so the second includes the wood from the first
        // package.
        var woodBefore = store.GetInt("user_info.score.W");
        UIPacket.ShowUI(enPackType.Resource);
        var bag = Screen("PacketUI");

        Click(bag, "list/0");
        Assert.True(bag.xSubObject("PacketTip").ActiveInHierarchy);
        Click(bag, "tip_useBtn");
        WaitFor(() => itemController.GetItemCount("RES_W1") == 0);
        Assert.Equal(woodBefore + 1000, store.GetInt("user_info.score.W"));

        Assert.False(bag.xSubObject("PacketTip").ActiveInHierarchy);
        // Using up "RES_W1" removes its cell, and "RES_W2" moves into the first place. Clicking
        // before that would hit the old cell.
        WaitFor(() => bag.xWidget<XZubViewBox>("list/0").m_itemId == "RES_W2");
        Click(bag, "list/0");
        Click(bag, "tip_useBtn");
        var quantityDialog = Screen("UseItemsUI");
        ChooseNumber(quantityDialog, 3);
        Click(quantityDialog, "use");
        // Three of the five packages are used, so two remain.
        WaitFor(() => itemController.GetItemCount("RES_W2") == 2);
        // 1000 from the single package and 3 × 5000 from the three larger ones make 16,000.
        Assert.Equal(woodBefore + 16_000, store.GetInt("user_info.score.W"));
    }

    [Fact]
    public void The_chosen_item_moves_to_the_top_with_its_panel_until_the_player_scrolls()
    {
        // Owning one of each speed-up makes the list long enough for cell 13 to have to scroll to
        // the top.
        foreach (var row in Items.GetItemsByType((int)enItemType.ALL_SPEED_UP)
            .Concat(Items.GetItemsByType((int)enItemType.BUILD_SPEED_UP)))
            Items.SetItemData(row.GetString("id"), 1);
        UIMgr.instance.ShowUI("PacketUI", JsonTree.Create("select", "accelerate"));
        var bag = (UIPacket)Screen("PacketUI");
        var (tip, cell) = (bag.xSubObject("PacketTip"), bag.xSubObject("list/13"));
        // Measured before the click, because scrolling moves the first cell away from this
        // position.
        var top = WidgetTree.GetBounds(bag.xSubObject("list/0"), bag.Object).Top;
        Assert.Equal(54, bag.xWidget<XScrollList>("list").totalCount);

        Click(cell);
        Assert.True(tip.ActiveSelf);
        Assert.InRange(WidgetTree.GetBounds(cell, bag.Object).Top, top - 3, top + 3);
        Assert.False(bag.xSubObject("tip_useBtn").ActiveInHierarchy);

        // Calls the handler directly to show the use button. The button disappears again within
        // 2.1 seconds, while the item's panel stays open.
        bag.CheckShowUseBtn(JsonTree.Create("useable", true));
        Assert.True(bag.xSubObject("useBtn").ActiveSelf);
        Host.Run(2.1f);
        Assert.Equal((false, true), (bag.xSubObject("useBtn").ActiveSelf, tip.ActiveSelf));

        // Moving the list back to its start counts as scrolling, so the panel closes.
        bag.xWidget<ScrollView>("Packet").ResetPosition();
        Assert.False(tip.ActiveSelf);

        // When the rows in view have been used up, the page returns to its start.
        Click(cell);
        foreach (var id in (string[])["SPDB4", "SPDB5", "SPDB6", "SPDB7", "SPDR2"])
            Items.SetItemData(id, 0);
        Host.Run(0.1f);
        Assert.True(bag.xSubObject("list/0").ActiveInHierarchy);
    }

    [Fact]
    public void An_equipment_pack_adds_a_piece_to_the_equipment_page()
    {
        Items.bagUseItem("EQUIP_PACK", 0, null);
        // The pack's content is presented on a screen of its own, which has to be confirmed before
        // the bag is opened.
        Click(Screen("ShowItemFrameUI"), "takeBtn");
        var piece = Assert.Single(Items.GetHeroEquipList(null, true));
        // The piece is found in the list of equipment only: looked up by its id as an ordinary
        // item, its count is 0.
        Assert.Equal((0, 0), (GetOwnedCount("EQUIP_PACK"), GetOwnedCount(piece.GetString("id"))));

        UIPacket.ShowUI(enPackType.Equip);
        var bag = Screen("PacketUI");
        Click(bag, "list/0");
        // The label has one line for each entry that `GetEquipCp` returns for the piece.
        Assert.Equal(ZubItemController.GetEquipCp(piece)!.Count, bag.xLabel("source_content").Text.Split('\n').Length);
        Assert.Equal(Localization.Get("word_BARRIERALL"), bag.xLabel("access_content").Text);
    }

    [Fact]
    public void Suitable_speed_ups_are_listed_the_best_is_highlighted_and_missing_ones_can_be_bought()
    {
        JsonTree? chosen = null;
        var now = TimeMgr.instance.GetTimeStamp();
        // Leaves 7500 of 9000 seconds, that is two hours and five minutes. The number decides
        // which speed-up is the best and how many the dialog suggests.
        UIUseSpeedItem.Show(15, now + 7500, 9000, "1", choice => chosen = choice, false, true);
        var rows = Screen("UseSpeedItemUI").xWidget<XList>("list")
            .ToDictionary(row => row.GetWidget<XZubViewBox>("vb").m_itemId, row => row.Object);
        Assert.Equal("SPDB1 SPDB2 SPDB4 SPD1 SPD2 SPD3 SPD4 SPD5", string.Join(' ', rows.Keys));
        // `Assert.Single` also makes sure that no second row is highlighted.
        Assert.Equal("SPDB4", Assert.Single(rows, row => row.Value.Need("light").ActiveSelf).Key);

        // An arrow points at the best speed-up. It is hidden while that row is scrolled out of view.
        PointerEvents.Current.Move(new Vector2(Host.Application.ScreenWidth, Host.Application.ScreenHeight) / 2);
        // The order matters: the second step scrolls back by the same distance to bring the
        // highlighted row into view again.
        foreach (var (scrollSteps, isVisible) in (ValueTuple<int, bool>[])[(-9, false), (9, true)])
        {
            PointerEvents.Current.Scroll(new Vector2(0, scrollSteps));
            Host.Run(2);
            Assert.Equal(isVisible, ArrowManager.arrowObj!.Need("arrowPre").ActiveInHierarchy);
        }

        // The dialog suggests two one-hour speed-ups, because most of a third one would be wasted.
        Click(rows["SPD4"].Need("BuyBtn"));
        var quantityDialog = Screen("UseSpeedItemsUI");
        // Two hours cover 7200 of the 7500 seconds, and a third speed-up would use only 300 of its
        // 3600. The player may still choose up to three. The price of 90 is for the suggested two,
        // so 45 each.
        Assert.Equal(("/3", "90"),
            (quantityDialog.xLabel("num_max").Text, quantityDialog.xLabel("use/buy/diamond").Text));
        Click(quantityDialog, "use");
        AgreeToPrice();
        // The callback receives the item, the number and the fact that it is bought; here it only
        // stores them.
        Assert.Equal("""{"itemId":"SPD4","use_num":2,"isBuy":true}""", chosen?.ToString());

        // For a shorter time, a smaller speed-up is the best, so the tutorial has to point at its button.
        UIUseSpeedItem.Show(15, TimeMgr.instance.GetTimeStamp() + 150 + Player.GetMainActorController().vip_free_time,
            9000, "1", null,
            false, true);
        // The free time is added to the end time, so 150 seconds remain once it is deducted. That
        // suits "SPDB1", which saves 60 seconds. `Assert.Same` also relies on the screen keeping
        // its row objects when it is shown again.
        Assert.Same(rows["SPDB1"].Find("UseBtn"), GuideActionManager.GetClickRect("btn_use_item"));
    }

    [Fact]
    public void Speed_ups_shorten_construction_and_the_screen_closes_at_its_end()
    {
        var player = Player;
        var cityController = player.GetZubCityController();
        var isStarted = false;
        cityController.UpgradeBuilding("B1", "1", 0, _ => isStarted = true);
        // The queue entry read below exists only once the upgrade has been started.
        WaitFor(() => isStarted);
        // This screen opens after the start and would cover the next ones.
        Screen("CompensationUI").CloseUI();
        var construction = cityController.GetBuildQueueData("1")!;
        var (start, end) = (construction.GetInt("start_time"), construction.GetInt("time"));
        // Passes the real start and end, and a callback that spends the chosen items on building
        // 1.
        UIUseSpeedItem.Show(15, end, end - start, "1", choice => cityController.AccelBuildingUpgrade(
            choice.GetString("itemId"), choice.GetInt("use_num"), "1", 15, null), false, false);

        var screen = Screen("UseSpeedItemUI");
        var rows = screen.xWidget<XList>("list");
        var row = rows.First(row => row.GetWidget<XZubViewBox>("vb").m_itemId == "SPDB1").Object;
        Click(row.Need("UseBtn"));
        var quantityDialog = Screen("UseSpeedItemsUI");
        ChooseNumber(quantityDialog, 2);
        Click(quantityDialog, "use");

        WaitFor(() => player.GetZubItemController().GetItemCount("SPDB1") == 1);
        // Two speed-ups of 60 seconds each bring the end forward by 120.
        Assert.Equal(end - 120, cityController.GetBuildQueueData("1")!.GetInt("time"));
        // Announces an end time of now instead of waiting for the construction, which is enough to
        // make the screen close.
        UIMgr.instance.eventService.FireEvent("building_use_item",
            JsonTree.Create("obj", "1", "type", 15, "time", TimeMgr.instance.GetTimeStamp()));
        WaitFor(() => !UIMgr.instance.IsUIActive("UseSpeedItemUI"));
    }

    [Fact]
    public void Speed_ups_are_kept_if_construction_ends_while_the_player_chooses_a_number()
    {
        // Three seconds are enough to open the number dialog, but they run out before a number is
        // confirmed.
        UIUseSpeedItem.Show(15, TimeMgr.instance.GetTimeStamp() + 3, 9000, "1",
            choice => Player.GetZubCityController().AccelBuildingUpgrade(
                choice.GetString("itemId"), choice.GetInt("use_num"), "1", 15, null), true, true);
        var owned = GetOwnedCount("SPDB1");
        Click(Screen("UseSpeedItemUI").xWidget<XList>("list")[0].Object.Need("UseBtn"));
        var quantityDialog = Screen("UseSpeedItemsUI");
        // The list closes by itself at the end time while the number dialog stays open, which is
        // the situation to be tested.
        WaitFor(() => !IsOpen("UseSpeedItemUI"));
        ChooseNumber(quantityDialog, 1);
        Click(quantityDialog, "use");
        // The message's screen may not exist yet. The expression is then null, and comparing it
        // with true keeps the wait going.
        WaitFor(() => UIMgr.instance.GetUI("AutoHiddenMessageUI")?.GetComponentsInChildren<Label>()
            .Any(label => label.Text == Localization.Get("msg_use_failed")) == true);
        // The dialog has to close although the use failed, and the number of owned speed-ups must
        // be unchanged.
        Assert.Equal((false, owned), (IsOpen("UseSpeedItemsUI"), GetOwnedCount("SPDB1")));
    }
}
