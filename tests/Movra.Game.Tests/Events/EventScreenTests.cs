using Movra.Engine.Assets;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Events;

public sealed class EventScreenTests() : EventTest("""{"bagView": {"item_list": {"DIVINE1": 200}}}""")
{
    [Fact]
    public void Rewards_can_be_claimed_by_tapping_and_the_server_agrees()
    {
        EnterGame();
        UIMain.Show(false);
        Host.Run(0.5f);
        Tap("UIMainUI", "CELEBRATION/Icon");
        Tap(UICelebration.Screen, "ShowRewardInfo/TakeBtn");
        Assert.Equal(2, Store.GetInt("noobView.state.1"));
        OpenTab(UICelebration.Screen, "SevenDay");
        Tap(UISevenDayTask.Screen, "list/0/TakeBtn");
        Assert.Equal(1, Store.GetInt("sevenTaskView1.score"));
        Tap(UISevenDayTask.Screen, "TaskToggle/3");
        Tap(UISevenDayTask.Screen, "list/0/SnapBtn");
        Assert.Equal(1, Store.GetInt("sevenTaskView1.snap_info.1.1"));
        UIMgr.instance.OnEscape();
        Assert.False(UIMgr.instance.IsUIActive(UICelebration.Screen));
        Tap("UIMainUI", "CELEBRATION/Icon");
        OpenTab(UICelebration.Screen, "CastleGift");
        Tap(UICelebration.Screen, "list/0/TakeBtn");
        Assert.Equal(1, Store.GetInt("celebration.3.status.list.1"));
        Tap(UICelebration.Screen, "Close");

        Tap("UIMainUI", "PAYMENT_WELFARE/Icon");
        OpenTab(UIWelfareActivity.Screen, "GrowthPlanGift");
        Tap(UIWelfareActivity.Screen, "list/0/TakeBtn");
        Tap("GrowthPlanRewardsUI", "GetFreeItemBtn");
        Tap("GrowthPlanRewardsUI", "Close");
        Assert.Equal(1, Store.GetInt("growthFund.freeStatus.list.1"));
        OpenTab(UIWelfareActivity.Screen, "VipGift");
        Tap(UIWelfareActivity.Screen, "list/0/TakeBtn");
        Assert.Equal(2, Store.GetInt("vipLevelGift.list.0.fn"));
        Tap(UIWelfareActivity.Screen, "Close");

        Tap("UIMainUI", "ACTIVITY/Icon");
        Tap(UIActivityDate.Screen, "btn_daily_activity_10");
        WaitUntilIdle();
        PointerEvents.Current.ClickOn(FindVisible("DailyActivityUI", "turnOnce")!);
        WaitFor(static () => FindVisible("DailyActivityUI", "FullScreenBlock") != null);
        Assert.DoesNotContain(FindVisible("DailyActivityUI", "TogglePanel/List")!.GetSubObjects(),
            Monkey.Monkey.IsReachable);
        Tap("SpecialRewardUI", "Close");
        WaitFor(() =>
            GlobalManager.main_actor!.GetGuideController().IsNeedHandle("activityCalendar.daily_activity_10"));
        Tap("DailyActivityUI", "Boxes/0/RewardBoxBtn");
        Assert.False(GlobalManager.main_actor!.GetGuideController().IsNeedHandle("dailyActivity.10"));

        AssertServerAgrees();
    }

    [Fact]
    public void A_goal_reached_while_the_connection_was_lost_gets_a_badge_and_can_be_claimed_on_the_open_page()
    {
        var player = EnterGame();
        UIDailyActivity.Show("4");
        WaitUntilIdle();
        StopServer();
        RestartServer();
        InTransaction(static tx => tx.GetPlayer(1).CountDeed(Deed.Draw, 1000));
        WaitFor(() => player.GetGuideController().IsNeedHandle("dailyActivity.4"));
        WaitFor(static () => FindVisible("DailyActivityUI", "ActivitiesList/0/TakeBtn")!
            .GetComponentInChildren<Label>()!.Text == Localization.Get("word_receive"));
    }

    [Fact]
    public void The_calendar_scrolls_to_the_event_for_which_it_was_opened()
    {
        EnterGame();
        UIActivityDate.Show(EventEntrance.Expedition);
        WaitUntilIdle();
        Assert.True(
            Monkey.Monkey.IsReachable(FindVisible(UIActivityDate.Screen, "btn_" + EventEntrance.Expedition)!));
    }

    [Fact]
    public void A_ranking_starts_at_the_top_whenever_it_is_opened()
    {
        EnterGame();
        var ranking = OpenRanking();
        ranking.ScrollTo(0, 1, instant: true);
        Assert.True(ranking.Panel.ClipOffset.Y < -100);
        Tap("PersonalActivityRankUI", "Close");
        Assert.Equal(0, OpenRanking().Panel.ClipOffset.Y);

        ScrollView OpenRanking()
        {
            UIPersonalActivityRank.Show(4, "rank", 2, 1);
            WaitUntilIdle();
            return UIMgr.instance.GetUI("PersonalActivityRankUI")!.GetWidget<ScrollView>("RankInfo");
        }
    }

    [Fact]
    public void A_seven_day_task_for_a_chapter_opens_the_campaign()
    {
        EnterGame();
        UIMain.Show(false);
        WaitUntilIdle();
        Store.SetInt("sevenTaskView1.task_info.1.8", 0);
        UISevenDayTask.Show(1);
        WaitUntilIdle();
        var page = UIMgr.instance.GetUI(UISevenDayTask.Screen)!;
        page.GetWidget<ScrollView>("ScrollView").Show(page.Need("ScrollView/list/3"));
        Tap(UISevenDayTask.Screen, "list/3/TakeBtn");
        Assert.Equal("LevelUI", UIMgr.instance.GetCurrentUI()!.uiName);
    }

    [Fact]
    public void Rewards_that_arrive_together_are_listed_together()
    {
        EnterGame();
        List<string> closedScreens = [];
        UISpecialReward.ShowInQueue(JsonTree.Create("EN1", 1), _ => closedScreens.Add("first"));
        UISpecialReward.ShowInQueue(JsonTree.Create("SPD1", 4, "EN1", 2), _ => closedScreens.Add("second"));
        UICommonReward.Show([JsonTree.Create("itemId", "EN1", "diff", 1)], _ =>
            closedScreens.Add("third"), "word_reward");
        UICommonReward.Show([JsonTree.Create("itemId", "EN1", "diff", 2)], _ =>
            closedScreens.Add("fourth"), "word_reward");
        WaitUntilIdle();
        Assert.Equal([("EN1", 3), ("SPD1", 4)], ListedItems("SpecialRewardUI"));
        Tap("SpecialRewardUI", "Close");
        Assert.Equal([("EN1", 3)], ListedItems("CommonRewardUI"));
        Tap("CommonRewardUI", "GetBtn");
        Assert.Equal(["first", "second", "third", "fourth"], closedScreens);

        static List<(string, int)> ListedItems(string screen) =>
        [
            .. UIMgr.instance.GetUI(screen)!.GetComponentsInChildren<XZubViewBox>(includeInactive: false)
                .Select(static box => (box.m_itemId, box.Count)),
        ];
    }

    [Fact]
    public void A_bought_growth_plan_pays_both_rewards_and_a_month_card_becomes_active()
    {
        const string OfferScreen = UIWelfareActivity.Screen;
        var shopController = EnterGame().Need<ZubShopController>();
        ResourceManager.clientConfig = JsonTree.Parse(AssetStore.Current.ReadText("client.json"))!;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
        UIWelfareActivity.Show("GrowthPlanGift", force: true);
        Tap(OfferScreen, "BuyBtn");
        Tap("PlayMoneyUI", "BuyBtn");
        WaitFor(() => Store.GetInt("growthFund.payment") == 1);
        WaitUntilIdle();
        UIMgr.instance.CloseUI("VIPLevelUpUI");
        Tap(OfferScreen, "list/0/TakeBtn");
        Assert.Equal((1, 1), (Store.GetInt("growthFund.freeStatus.list.1"), Store.GetInt("growthFund.status.list.1")));
        OpenTab(OfferScreen, "MonthCardGift");
        shopController.purchase_time = 0;
        Tap(OfferScreen, "1001/BuyBtn");
        Tap("PlayMoneyUI", "BuyBtn");
        WaitFor(() => Store.GetInt("ViewAccumulateReward.month_card_list.1001.end_time") > 0);
        AssertServerAgrees();
    }

    [Fact]
    public void Refused_spin_or_card_can_be_tried_again()
    {
        EnterGame();
        UIWelfareActivity.Show("Divination", force: true);
        Faults.AddHttpFault("FeedAction.divineLottery", new Fault.ErrorCode("msg_code_4"));
        Tap(UIDivination.Screen, "TurnBtn");
        Assert.Equal(1, Store.GetInt("divineRedTip"));
        while (Request("FeedAction.divineLottery").res.GetInt("type") == 1)
        {
        }
        UIMgr.instance.CloseUI(UIDivination.Screen);
        OpenTab(UIWelfareActivity.Screen, "Divination");
        Tap(UIDivination.Screen, "StartBtn");
        Faults.AddHttpFault("FeedAction.divineDraw", new Fault.ErrorCode("msg_code_4"));
        foreach (var isRevealed in (bool[])[false, true])
        {
            Tap(UIDivination.Screen, "TarotInfo/2");
            Assert.Equal(isRevealed,
                UIMgr.instance.GetUI(UIDivination.Screen)!.Need("TarotInfo/2/Card/Forward").ActiveSelf);
        }
    }

    [Fact]
    public void Midnight_brings_the_next_days_gift()
    {
        EnterGame();
        GlobalManager.main_actor!.GetZubActivityController().GetNoobReward(1, null);
        WaitUntilIdle();
        var redPointController = GlobalManager.main_actor!.GetGuideController();
        Assert.False(redPointController.IsNeedHandle("celebration.novice"));
        var tomorrow = TimeMgr.instance.serverUTCTime.AddSeconds(ZubActivityController.SecondsToMidnight + 2);
        WaitFor(() =>
        {
            // Sets the clock in every frame, because the replies to the requests at midnight set it back to today.
            TimeMgr.instance.SyncServerTime(tomorrow);
            return redPointController.IsNeedHandle("celebration.novice");
        });
        Assert.Equal(2, Store.GetInt("login_days"));
    }

    [Theory]
    [InlineData(-2, 3, 0, 3)]
    [InlineData(0, 2.5, 0, 3)]
    [InlineData(10, 17, 10, 4)]
    [InlineData(14, 16, 14, 0)]
    [InlineData(-3, -1, 0, 0)]
    public void Period_is_clipped_to_the_calendars_fourteen_days(double start, double end, int offset, int length)
    {
        var today = new DateTime(2030, 5, 1);
        Assert.Equal((offset, length),
            ActivityData.GetCalendarSpan(today.AddHours(9), today.AddDays(start), today.AddDays(end)));
    }
}
