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
    private const string Hub = UIThemeActivities.Screen;

    private static ZubActivityController Activities => GlobalManager.main_actor!.GetZubActivityController();

    private static Fault Refusal => new Fault.ErrorCode("msg_code_4");

    [Fact]
    public void Task_pays_for_a_jigsaw_that_is_laid_by_dragging()
    {
        const string Jigsaw = UIInterestingPuzzle.Screen;
        OpenHub("6");
        Tap(Hub, "ActivitiesList/0/TakeBtn");
        Tab(Hub, "10");
        Tap(Hub, "FestivalSpecialsList/0/buyBtn");
        Tab(Hub, "25");
        Tap(Jigsaw, "List/0/buyBtn");
        Tap("MessageBox", "btnList/0");
        Tap(Jigsaw, "List/0/buyBtn");
        Tap(Jigsaw, "StartBtn");

        Drag(Loose(), Slot(0));
        Drag(Slot(0), FindShown(Jigsaw, "FragmentInfo")!);
        Assert.Equal(35, Tray().Count);
        // Two pieces change places, so that the full board is refused at first.
        while (Tray().Count > 0)
            Drag(Loose(), Slot(ZubActivityController.GetFragValue(Loose().Need<XPuzzleDragItem>().SpriteName) switch
            {
                1 => 1,
                2 => 0,
                var piece => piece - 1,
            }));
        Settle();
        Assert.False(UIMgr.instance.IsUIActive("StarRewardUI"));
        Drag(Slot(0), Slot(1));
        Tap("StarRewardUI", "getBtn");

        Assert.True(Store.GetInt("themeActivity.theme_data.25.info.g_r.1.r") > 0);
        Assert.InRange(Request("RankingAction.PuzzleRankView", "p_id", 1, "k", 0).res.GetInt("my_rank"), 1, 51);
        AssertServerAgrees();
        Tap(Jigsaw, "Close");
        Assert.False(UIMgr.instance.IsUIActive(Hub));

        static List<int> Tray() => Store.GetSubJsonTree("interestingPuzzle")?.GetIntList("fragment") ?? [];

        static SceneObject Slot(int i) => FindShown(Jigsaw, $"Grids/{i}")!;

        SceneObject Loose()
        {
            Host.Run(1);
            return FindShown(Jigsaw, "Strip")!.GetSubObjects().ElementAt(Math.Min(2, Tray().Count - 1))
                .Need("puzzle_item");
        }
    }

    [Fact]
    public void Pairs_are_all_found_though_a_card_was_refused()
    {
        OpenHub("29");
        Tap(Hub, "btn_select");
        Tap(Hub, "btn_play");
        Faults.Http("PairMatchAction.openCard", Refusal);
        Tap(Hub, "cards/0");
        var (firstOf, diamonds) = (new Dictionary<string, int>(), Store.GetInt("user_info.score.D"));
        for (var i = 0; i < 16; i++)
        {
            var card = Turn(i);
            if (firstOf.TryAdd(card, i)
                || Activities.HasRewardBeenAwarded(card) && Activities.GetLastOpenedIndex().Count == 0)
                continue;
            if (Activities.GetLastOpenedIndex().Count == 0)
                Turn(i);
            Turn(firstOf[card]);
        }
        Assert.Equal(16, Activities.GetShowCount());
        Assert.Equal(diamonds - 8 * 30, Store.GetInt("user_info.score.D"));
        AssertServerAgrees();

        string Turn(int position)
        {
            Tap(Hub, $"cards/{position}");
            return Activities.GetPairMatchData()!.GetString("curCardId");
        }
    }

    [Fact]
    public void Lucky_dice_are_thrown_until_two_levels_are_won()
    {
        const string Dice = UIFateDice.Screen;
        OpenHub("28");
        Tap(Dice, "btn_refresh");
        Faults.Http("LuckyDiceAction.luckyDice", Refusal);
        foreach (var choice in (string[])["btn_go_on", "btn_reward"])
        {
            while (FindShown(Dice, choice) == null)
            {
                Tap(Dice, Array.Find(["btn_freePlay", "btn_play", "btn_try_again"],
                    button => FindShown(Dice, button) != null)!);
                Settle();
            }
            Tap(Dice, choice);
        }
        Assert.Equal(1, Request("LuckyDiceAction.luckyDiceView").res.GetInt("lucky_num"));
        Assert.Equal((1, UIFateDice.State.free),
            UIFateDice.GetCurReward(Store.GetSubJsonTree(DiceController.View)!, 3));
        AssertServerAgrees();
        Tab(Hub, "29");
        Assert.False(UIMgr.instance.IsUIActive(Dice));
    }

    [Fact]
    public void Parks_marker_ends_on_the_servers_cell_and_a_lap_opens_a_chest()
    {
        const string Park = UICelebrationPark.Screen;
        OpenHub("27");
        Faults.Http("ActivityAction.diceWalk", Refusal);
        Tap(Park, "OneBtn");
        foreach (var button in (string[])["OneBtn", "TenBtn", "TenBtn"])
        {
            Tap(Park, button);
            Settle(30);
            if (UIMgr.instance.IsUIActive("CommonRewardUI"))
                Tap("CommonRewardUI", "GetBtn");
            Assert.Equal(Request("ActivityAction.diceParkView").res.GetInt("s"),
                FindShown(Park, "TurnInfo")!.Need<TurnReward>().curStep);
        }
        Tap(Park, "Boxes/0/RewardBoxBtn");
        Assert.Equal(1, Store.GetInt("diceParkView.rewardFlag.1"));
        Assert.Equal(Store.GetInt("bagView.item_list.EGG"),
            Store.GetInt("themeActivity.theme_data.26.consume_item_num"));
        AssertServerAgrees();
    }

    [Fact]
    public void Whoever_leaves_the_park_in_the_middle_of_a_throw_is_shown_what_it_has_won()
    {
        OpenHub("27");
        Tap(UICelebrationPark.Screen, "TenBtn");
        Assert.False(UIMgr.instance.IsUIActive("CommonRewardUI"));
        UIMgr.instance.OnEscape();
        Assert.False(UIMgr.instance.IsUIActive(Hub));
        Tap("CommonRewardUI", "GetBtn");
    }

    [Fact]
    public void Refused_dig_gives_the_shovel_back_and_the_next_ones_pay()
    {
        OpenCalendar("INDIAN_ARROWHEADS");
        Faults.Http("TreasureAction.digTreasure", Refusal);
        Tap(UIDigTreasure.Screen, "btn_wabao");
        Assert.Equal(3, Store.GetInt("bagView.item_list.HOE"));
        InTransaction(static tx => tx.PlayerOf(1).Change("HOE", 50));
        for (var late = 0; late < 2;)
        {
            Tap(UIDigTreasure.Screen, "btn_wabao");
            Settle();
            var prizes = Store.GetSubJsonTree("TreasureAction")!.Goods("winIconAry");
            if (prizes.Count == 0)
                continue;
            // Other news of the goods that are added once the list is closed holds them already, even if as many were
            // spent.
            if (prizes.Find(static prize => ZubActivityController.IsCreditedLate(prize.id)) is { count: > 0 } won)
            {
                late++;
                var told = Store.GetInt("bagView.item_list.SPD1") + 1;
                InTransaction(tx =>
                {
                    tx.PlayerOf(1).Change(won.id, late == 1 ? 1 : -won.count);
                    tx.PlayerOf(1).Change("SPD1", 1);
                });
                WaitFor(() => Store.GetInt("bagView.item_list.SPD1") == told);
            }
            Tap("SpecialRewardUI", "Close");
        }
        AssertServerAgrees();
    }

    [Fact]
    public void Swap_puzzle_is_won_by_dragging_and_lost_by_leaving()
    {
        OpenCalendar("PUZZLE");
        Faults.Http("MiniGameAction.play", Refusal);
        Solve();
        Solve();
        foreach (var button in (string[])["nextBtn", "startBtn", "Close"])
            Tap(UIPuzzle.Screen, button);
        UIMgr.instance.CloseUI(UIPuzzle.Screen);
        var entry = Request("AttackAction.activityCalendar").res.SubTree("data.PUZZLE");
        Assert.Equal((1, 1), (entry.GetInt("st"), entry.GetInt("fail")));
        AssertServerAgrees();

        void Solve()
        {
            Tap(UIPuzzle.Screen, "startBtn");
            var pieces = FindShown(UIPuzzle.Screen, "Container")!.GetSubObjects().ToList();
            for (var cell = 0; cell < pieces.Count; cell++)
            {
                var there = pieces.OrderBy(piece => piece.Transform.LocalPosition.Y)
                    .ThenBy(piece => piece.Transform.LocalPosition.X)
                    .ElementAt(cell);
                if (there != pieces[cell])
                    Drag(pieces[cell], there);
            }
        }
    }

    [Fact]
    public void Stores_sell_what_can_be_paid_and_count_down_their_purses()
    {
        OpenHub("6");
        Tap(Hub, "ActivitiesList/0/TakeBtn");
        Tab(Hub, "9");
        InTransaction(static tx => tx.PlayerOf(1).Change("HARVEST_TOKEN", 3));
        WaitFor(() => FindShown(Hub, "StoreItemNum")!.Need<Label>().Text == "38");
        foreach (var (tab, coin, left) in (ValueTuple<string, string, string>[])[("9", "HARVEST_TOKEN", "18"),
            ("26", "EGG", "2")])
        {
            Tab(Hub, tab);
            Tap(Hub, "StoreList/0/buyBtn");
            Tap(Hub, "StoreList/0/buyBtn");
            Assert.Equal(left, Store.GetString("bagView.item_list." + coin));
            Assert.Equal(left, FindShown(Hub, "StoreItemNum")!.Need<Label>().Text);
        }
        Tap(Hub, "Close");

        Tap("UIMainUI", "ACTIVITY/Icon");
        Tap(UIActivityDate.Screen, "btn_daily_activity_4");
        foreach (var button in (string[])["ShopAndRankBtn", "StoreList/0/buyBtn", "StoreList/0/buyBtn"])
            Tap("DailyActivityUI", button);
        Assert.Equal("3", FindShown("DailyActivityUI", "StoreItemNum")!.Need<Label>().Text);
        Assert.Contains("(9/10)", FindShown("DailyActivityUI", "StoreList/0/convertTime")!.Need<Label>().Text);
        Tap("DailyActivityUI", "Close");
        Assert.NotNull(FindShown("DailyActivityUI", "ActivitiesList"));
        AssertServerAgrees();
    }

    [Fact]
    public void Both_puzzles_end_when_their_time_is_over()
    {
        const string Jigsaw = UIInterestingPuzzle.Screen;
        OpenHub("25");
        Request("ActivityAction.puzzleUnlock", "id", 1);
        Tap(Jigsaw, "Close");
        Tap("UIMainUI", "THEME_ACTIVITY/Icon");
        Tab(Hub, "25");
        Tap(Jigsaw, "List/0/buyBtn");
        Tap(Jigsaw, "StartBtn");
        LetPass(601);
        Tap("MessageBox", "btnList/0");
        Assert.NotNull(FindShown(Jigsaw, "SelectView"));
        Tap(Jigsaw, "Close");

        Tap("UIMainUI", "ACTIVITY/Icon");
        Tap(UIActivityDate.Screen, "btn_PUZZLE");
        Tap(UIPuzzle.Screen, "startBtn");
        // The server has to hear of the end before the help that is asked for next.
        Faults.Http("MiniGameAction.play", new Fault.Closed(), times: 3);
        LetPass(ZubActivityController.GetLevelTime(1));
        WaitFor(static () => UIMgr.instance.IsUIActive("CommonTipUI"));
        Host.Run(1);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("CommonTipUI")!.Need("Close"));
        Settle();
        Assert.NotNull(FindShown(UIPuzzle.Screen, "sendSystem"));
        Assert.Equal(1, Request("AttackAction.activityCalendar").res.GetInt("data.PUZZLE.fail"));

        void LetPass(int seconds)
        {
            for (var second = 0; second < seconds; second++)
                Host.RunFrame(1);
        }
    }

    private void Enter(string entrance)
    {
        GlobalManager.IS_NEW_MAP = true;
        EnterGame();
        ZubShopController.SilenceDiamondTip(Tip.PAIR_BUMP);
        ZubShopController.SilenceDiamondTip(Tip.LUCK_DICE_COST);
        UIMain.Show(false);
        Tap("UIMainUI", entrance + "/Icon");
    }

    private void OpenHub(string tab)
    {
        Enter("THEME_ACTIVITY");
        Tab(Hub, tab);
    }

    private void OpenCalendar(string entry)
    {
        Enter("ACTIVITY");
        Tap(UIActivityDate.Screen, "btn_" + entry);
    }
}
