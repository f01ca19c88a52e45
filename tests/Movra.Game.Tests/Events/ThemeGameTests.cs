using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;
using Tip = Movra.Game.ZubShopController.EUseDiamondTipFlag;

namespace Movra.Game.Tests.Events;

public sealed class ThemeGameTests()
    : EventTest("""
        {"bagView": {"item_list": {"DICE": 20, "HOE": 3, "HARVEST_TOKEN": 25, "EGG": 12, "AC": 13, "PUZZLE": 2}},
         "user_info": {"score": {"D": 90000}}}
        """)
{
    private const string HubScreen = UIThemeActivities.Screen;

    private static ZubActivityController Activities => GlobalManager.main_actor!.GetZubActivityController();

    private static Fault RefusedRequest => new Fault.ErrorCode("msg_code_4");

    [Fact]
    public void A_task_reward_buys_a_jigsaw_that_is_solved_by_dragging()
    {
        const string JigsawScreen = UIInterestingPuzzle.Screen;
        OpenHub("6");
        Tap(HubScreen, "ActivitiesList/0/TakeBtn");
        OpenTab(HubScreen, "10");
        Tap(HubScreen, "FestivalSpecialsList/0/buyBtn");
        OpenTab(HubScreen, "25");
        Tap(JigsawScreen, "List/0/buyBtn");
        Tap("MessageBox", "btnList/0");
        Tap(JigsawScreen, "List/0/buyBtn");
        Tap(JigsawScreen, "StartBtn");

        Drag(FindLoosePiece(), FindSlot(0));
        Drag(FindSlot(0), FindVisible(JigsawScreen, "FragmentInfo")!);
        Assert.Equal(35, TrayPieces().Count);
        // Fills the board, but swaps two pieces, so that the puzzle isn't solved yet.
        while (TrayPieces().Count > 0)
            Drag(FindLoosePiece(),
                FindSlot(ZubActivityController.GetFragValue(FindLoosePiece().Need<XPuzzleDragItem>().SpriteName) switch
            {
                1 => 1,
                2 => 0,
                var piece => piece - 1,
            }));
        WaitUntilIdle();
        Assert.False(UIMgr.instance.IsUIActive("StarRewardUI"));
        Drag(FindSlot(0), FindSlot(1));
        Tap("StarRewardUI", "getBtn");

        Assert.True(Store.GetInt("themeActivity.theme_data.25.info.g_r.1.r") > 0);
        Assert.NotEqual(0, Request("RankingAction.PuzzleRankView", "p_id", 1, "k", 0).res.GetInt("my_rank"));
        AssertServerAgrees();
        Tap(JigsawScreen, "Close");
        Assert.False(UIMgr.instance.IsUIActive(HubScreen));

        static List<int> TrayPieces() => Store.GetSubJsonTree("interestingPuzzle")?.GetIntList("fragment") ?? [];

        static SceneObject FindSlot(int i) => FindVisible(JigsawScreen, $"Grids/{i}")!;

        SceneObject FindLoosePiece()
        {
            Host.Run(1);
            return FindVisible(JigsawScreen, "Strip")!.GetSubObjects().ElementAt(Math.Min(2, TrayPieces().Count - 1))
                .Need("puzzle_item");
        }
    }

    [Fact]
    public void All_pairs_can_be_found_after_a_refused_card()
    {
        OpenHub("29");
        Tap(HubScreen, "btn_select");
        // Clicks twice, the second time while the cards are being shuffled. That click mustn't ask to give up the game.
        PointerEvents.Current.ClickOn(FindVisible(HubScreen, "btn_play")!);
        WaitFor(static () => Activities.GetPairMatchData()!.GetInt("status") == 2);
        PointerEvents.Current.ClickOn(FindVisible(HubScreen, "btn_play")!);
        Faults.AddHttpFault("PairMatchAction.openCard", RefusedRequest);
        Tap(HubScreen, "cards/0");
        var (firstPositions, diamonds) = (new Dictionary<string, int>(), Store.GetInt("user_info.score.D"));
        for (var i = 0; i < 16; i++)
        {
            var card = TurnCard(i);
            if (firstPositions.TryAdd(card, i) || Activities.HasRewardBeenAwarded(card))
                continue;
            if (Activities.GetLastOpenedIndex().Count == 0)
                TurnCard(i);
            TurnCard(firstPositions[card]);
        }
        Assert.Equal(16, Activities.GetShowCount());
        Assert.Equal(diamonds - 8 * 30, Store.GetInt("user_info.score.D"));
        AssertServerAgrees();
        Tap(HubScreen, "btn_reward");
        Assert.All(UIMgr.instance.GetUI("BumpRewardPoolUI")!.GetWidget<XList>("list"),
            static row => Assert.True(row.Object.Need("sp_right").ActiveSelf));

        string TurnCard(int position)
        {
            Tap(HubScreen, $"cards/{position}");
            return Activities.GetPairMatchData()!.GetString("curCardId");
        }
    }

    [Fact]
    public void Lucky_dice_are_thrown_until_two_levels_are_won()
    {
        const string DiceScreen = UIFateDice.Screen;
        OpenHub("28");
        Tap(DiceScreen, "btn_refresh");
        Faults.AddHttpFault("LuckyDiceAction.luckyDice", RefusedRequest);
        foreach (var choice in (string[])["btn_go_on", "btn_reward"])
        {
            while (FindVisible(DiceScreen, choice) == null)
            {
                Tap(DiceScreen, Array.Find(["btn_freePlay", "btn_play", "btn_try_again"],
                    button => FindVisible(DiceScreen, button) != null)!);
                WaitUntilIdle();
            }
            Tap(DiceScreen, choice);
        }
        Assert.Equal(1, Request("LuckyDiceAction.luckyDiceView").res.GetInt("lucky_num"));
        Assert.Equal((1, UIFateDice.State.free),
            UIFateDice.GetCurReward(Store.GetSubJsonTree(DiceController.View)!, 3));
        AssertServerAgrees();
        OpenTab(HubScreen, "29");
        Assert.False(UIMgr.instance.IsUIActive(DiceScreen));
    }

    [Fact]
    public void Lucky_dice_can_be_given_up_when_the_next_throw_costs_diamonds()
    {
        OpenHub("28");
        for (var level = 1; level <= 3; level++)
        {
            // Lets every throw hit.
            InTransaction(static tx => Themes.StateOf(tx.GetPlayer(1), LuckyDice.StateKey)["grid"] =
                new JsonObject { ["min"] = 2, ["max"] = 12 });
            Tap(UIFateDice.Screen, "btn_freePlay");
            Tap(UIFateDice.Screen, "btn_go_on");
        }
        Tap(UIFateDice.Screen, "btn_give_up");
        Tap("MessageBox", "btnList/0");
        Assert.NotNull(FindVisible(UIFateDice.Screen, "btn_freePlay"));
    }

    [Fact]
    public void The_parks_marker_stops_on_the_servers_cell_and_a_lap_opens_a_chest()
    {
        const string ParkScreen = UICelebrationPark.Screen;
        OpenHub("27");
        Faults.AddHttpFault("ActivityAction.diceWalk", RefusedRequest);
        Tap(ParkScreen, "OneBtn");
        foreach (var button in (string[])["OneBtn", "TenBtn", "TenBtn"])
        {
            Tap(ParkScreen, button);
            WaitUntilIdle(30);
            if (UIMgr.instance.IsUIActive("CommonRewardUI"))
                Tap("CommonRewardUI", "GetBtn");
            Assert.Equal(Request("ActivityAction.diceParkView").res.GetInt("s"),
                FindVisible(ParkScreen, "TurnInfo")!.Need<TurnReward>().curStep);
        }
        Tap(ParkScreen, "Boxes/0/RewardBoxBtn");
        Assert.Equal(1, Store.GetInt("diceParkView.rewardFlag.1"));
        Assert.Equal(Store.GetInt("bagView.item_list.EGG"),
            Store.GetInt("themeActivity.theme_data.26.consume_item_num"));
        AssertServerAgrees();
    }

    [Fact]
    public void Leaving_the_park_during_a_throw_still_shows_its_rewards()
    {
        OpenHub("27");
        Tap(UICelebrationPark.Screen, "TenBtn");
        Assert.False(UIMgr.instance.IsUIActive("CommonRewardUI"));
        UIMgr.instance.OnEscape();
        Assert.False(UIMgr.instance.IsUIActive(HubScreen));
        Tap("CommonRewardUI", "GetBtn");
    }

    [Fact]
    public void A_refused_dig_returns_the_shovel_and_later_prizes_are_added_once()
    {
        OpenFromCalendar("INDIAN_ARROWHEADS");
        Faults.AddHttpFault("TreasureAction.digTreasure", RefusedRequest);
        Tap(UIDigTreasure.Screen, "btn_wabao");
        Assert.Equal(3, Store.GetInt("bagView.item_list.HOE"));
        InTransaction(static tx => tx.GetPlayer(1).ChangeGoods("HOE", 50));
        for (var lateCredits = 0; lateCredits < 2;)
        {
            var jackpot = JackpotText();
            Tap(UIDigTreasure.Screen, "btn_wabao");
            // The pictures are still spinning, so the jackpot mustn't reveal yet whether the player has won it.
            Assert.Equal(jackpot, JackpotText());
            WaitUntilIdle();
            Assert.Equal($"{Store.GetInt("TreasureAction.jackPot"):N0}", JackpotText());
            var prizes = Store.GetSubJsonTree("TreasureAction")!.Goods("winIconAry");
            if (prizes.Count == 0)
                continue;
            // The client adds some prizes to the bag only when the list of prizes closes. Before that, the server
            // reports a new amount of such an item, which already includes the prize. The client must not add the prize
            // again, even if the player has meanwhile spent as many items as he won.
            if (prizes.Find(static prize => ZubActivityController.IsCreditedLate(prize.id)) is { count: > 0 } latePrize)
            {
                lateCredits++;
                var expectedAmount = Store.GetInt("bagView.item_list.SPD1") + 1;
                InTransaction(tx =>
                {
                    tx.GetPlayer(1).ChangeGoods(latePrize.id, lateCredits == 1 ? 1 : -latePrize.count);
                    tx.GetPlayer(1).ChangeGoods("SPD1", 1);
                });
                WaitFor(() => Store.GetInt("bagView.item_list.SPD1") == expectedAmount);
            }
            Tap("SpecialRewardUI", "Close");
        }
        AssertServerAgrees();

        static string JackpotText() => FindVisible(UIDigTreasure.Screen, "label_socre")!.Need<Label>().Text;
    }

    [Fact]
    public void Swap_puzzle_is_won_by_dragging_and_lost_by_leaving()
    {
        OpenFromCalendar("PUZZLE");
        Faults.AddHttpFault("MiniGameAction.play", RefusedRequest);
        Solve();
        Solve();
        foreach (var button in (string[])["nextBtn", "startBtn", "Close"])
            Tap(UIPuzzle.Screen, button);
        UIMgr.instance.CloseUI(UIPuzzle.Screen);
        var calendarEntry = Request("AttackAction.activityCalendar").res.SubTree("data.PUZZLE");
        Assert.Equal((1, 1), (calendarEntry.GetInt("st"), calendarEntry.GetInt("fail")));
        AssertServerAgrees();

        void Solve()
        {
            Tap(UIPuzzle.Screen, "startBtn");
            var pieces = FindVisible(UIPuzzle.Screen, "Container")!.GetSubObjects().ToList();
            for (var position = 0; position < pieces.Count; position++)
            {
                var target = pieces.OrderBy(piece => piece.Transform.LocalPosition.Y)
                    .ThenBy(piece => piece.Transform.LocalPosition.X)
                    .ElementAt(position);
                if (target != pieces[position])
                    Drag(pieces[position], target);
            }
        }
    }

    [Fact]
    public void Event_shops_take_their_currency_and_show_the_remaining_amount()
    {
        OpenHub("6");
        Tap(HubScreen, "ActivitiesList/0/TakeBtn");
        OpenTab(HubScreen, "9");
        InTransaction(static tx => tx.GetPlayer(1).ChangeGoods("HARVEST_TOKEN", 3));
        WaitFor(() => FindVisible(HubScreen, "StoreItemNum")!.Need<Label>().Text == "38");
        foreach (var (tab, currencyId, remaining) in ((string, string, string)[])
            [("9", "HARVEST_TOKEN", "18"), ("26", "EGG", "2")])
        {
            OpenTab(HubScreen, tab);
            Tap(HubScreen, "StoreList/0/buyBtn");
            Tap(HubScreen, "StoreList/0/buyBtn");
            Assert.Equal(remaining, Store.GetString("bagView.item_list." + currencyId));
            Assert.Equal(remaining, FindVisible(HubScreen, "StoreItemNum")!.Need<Label>().Text);
        }
        Tap(HubScreen, "Close");

        Tap("UIMainUI", "ACTIVITY/Icon");
        Tap(UIActivityDate.Screen, "btn_daily_activity_4");
        foreach (var button in (string[])["ShopAndRankBtn", "StoreList/0/buyBtn", "StoreList/0/buyBtn"])
            Tap("DailyActivityUI", button);
        Assert.Equal("3", FindVisible("DailyActivityUI", "StoreItemNum")!.Need<Label>().Text);
        Assert.Contains("(9/10)", FindVisible("DailyActivityUI", "StoreList/0/convertTime")!.Need<Label>().Text);
        Tap("DailyActivityUI", "Close");
        Assert.NotNull(FindVisible("DailyActivityUI", "ActivitiesList"));
        AssertServerAgrees();
    }

    [Fact]
    public void Both_puzzles_end_when_their_time_is_over()
    {
        const string JigsawScreen = UIInterestingPuzzle.Screen;
        OpenHub("25");
        Request("ActivityAction.puzzleUnlock", "id", 1);
        Tap(JigsawScreen, "Close");
        Tap("UIMainUI", "THEME_ACTIVITY/Icon");
        OpenTab(HubScreen, "25");
        Tap(JigsawScreen, "List/0/buyBtn");
        Tap(JigsawScreen, "StartBtn");
        PassTime(601);
        Tap("MessageBox", "btnList/0");
        Assert.NotNull(FindVisible(JigsawScreen, "SelectView"));
        Tap(JigsawScreen, "Close");

        Tap("UIMainUI", "ACTIVITY/Icon");
        Tap(UIActivityDate.Screen, "btn_PUZZLE");
        Tap(UIPuzzle.Screen, "startBtn");
        // Breaks the connection while the client reports that the level is lost. The client has to repeat the report,
        // because the player can ask for help only after it has reached the server.
        Faults.AddHttpFault("MiniGameAction.play", new Fault.Closed(), times: 3);
        PassTime(ZubActivityController.GetLevelTime(1));
        WaitFor(static () => UIMgr.instance.IsUIActive("CommonTipUI"));
        Host.Run(1);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("CommonTipUI")!.Need("Close"));
        WaitUntilIdle();
        Assert.NotNull(FindVisible(UIPuzzle.Screen, "sendSystem"));
        Assert.Equal(1, Request("AttackAction.activityCalendar").res.GetInt("data.PUZZLE.fail"));
        Tap(UIPuzzle.Screen, "sendSystem");
        Assert.NotNull(FindVisible(UIPuzzle.Screen, "startBtn"));

        void PassTime(int seconds)
        {
            for (var second = 0; second < seconds; second++)
                Host.RunFrame(1);
        }
    }

    private void EnterGameAndTap(string menuButton)
    {
        GlobalManager.IS_NEW_MAP = true;
        EnterGame();
        ZubShopController.SilenceDiamondTip(Tip.PAIR_BUMP);
        ZubShopController.SilenceDiamondTip(Tip.LUCK_DICE_COST);
        UIMain.Show(false);
        Tap("UIMainUI", menuButton + "/Icon");
    }

    private void OpenHub(string tab)
    {
        EnterGameAndTap("THEME_ACTIVITY");
        OpenTab(HubScreen, tab);
    }

    private void OpenFromCalendar(string entryName)
    {
        EnterGameAndTap("ACTIVITY");
        Tap(UIActivityDate.Screen, "btn_" + entryName);
    }
}
