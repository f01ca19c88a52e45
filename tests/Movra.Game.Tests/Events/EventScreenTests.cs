using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Events;

public sealed class EventScreenTests() : ServerTest("""{"bagView": {"item_list": {"DIVINE1": 200}}}""", "mid")
{
    private static PropController Store => GlobalManager.main_actor!.GetPropController()!;

    [Fact]
    public void Rewards_are_reached_by_taps_and_the_server_agrees()
    {
        EnterGame();
        UIMain.Show(false);
        Host.Run(0.5f);
        Tap("UIMainUI", "CELEBRATION/Icon");
        Tap(UICelebration.Screen, "ShowRewardInfo/TakeBtn");
        Assert.Equal(2, Store.GetInt("noobView.state.1"));
        Tab(UICelebration.Screen, "SevenDay");
        Tap(UISevenDayTask.Screen, "list/0/TakeBtn");
        Assert.Equal(1, Store.GetInt("sevenTaskView1.score"));
        Tab(UICelebration.Screen, "CastleGift");
        Tap(UICelebration.Screen, "list/0/TakeBtn");
        Assert.Equal(1, Store.GetInt("celebration.3.status.list.1"));
        Tap(UICelebration.Screen, "Close");

        Tap("UIMainUI", "PAYMENT_WELFARE/Icon");
        Tab(UIWelfareActivity.Screen, "GrowthPlanGift");
        Tap(UIWelfareActivity.Screen, "list/0/TakeBtn");
        Tap("GrowthPlanRewardsUI", "GetFreeItemBtn");
        Tap("GrowthPlanRewardsUI", "Close");
        Assert.Equal(1, Store.GetInt("growthFund.freeStatus.list.1"));
        Tab(UIWelfareActivity.Screen, "VipGift");
        Tap(UIWelfareActivity.Screen, "list/0/TakeBtn");
        Assert.Equal(2, Store.GetInt("vipLevelGift.list.0.fn"));
        Tap(UIWelfareActivity.Screen, "Close");

        Tap("UIMainUI", "ACTIVITY/Icon");
        Tap(UIActivityDate.Screen, "btn_daily_activity_10");
        Tap("DailyActivityUI", "turnOnce");
        Tap("SpecialRewardUI", "Close");
        WaitFor(() => GlobalManager.main_actor!.GetGuideController()!.IsNeedHandle("activityCalendar.daily_activity_10"));
        Tap("DailyActivityUI", "Boxes/0/RewardBoxBtn");
        Assert.False(GlobalManager.main_actor!.GetGuideController()!.IsNeedHandle("dailyActivity.10"));

        var told = Ask("IndexAction.run").res.Goods("bagView.item_list");
        Assert.All(told, item => Assert.Equal(item.count, Store.GetInt("bagView.item_list." + item.id)));
    }

    [Fact]
    public void Refused_spin_or_card_can_be_tried_again()
    {
        EnterGame();
        UIWelfareActivity.Show("Divination", force: true);
        Faults.Http("FeedAction.divineLottery", new Fault.ErrorCode("msg_code_4"));
        Tap(UIDivination.Screen, "TurnBtn");
        Assert.Equal(1, Store.GetInt("divineRedTip"));
        while (Ask("FeedAction.divineLottery").res.GetInt("type") == 1)
        {
        }
        UIMgr.instance.CloseUI(UIDivination.Screen);
        Tab(UIWelfareActivity.Screen, "Divination");
        Tap(UIDivination.Screen, "StartBtn");
        Faults.Http("FeedAction.divineDraw", new Fault.ErrorCode("msg_code_4"));
        foreach (var isTurned in (bool[])[false, true])
        {
            Tap(UIDivination.Screen, "TarotInfo/2");
            Assert.Equal(isTurned, UIMgr.instance.GetUI(UIDivination.Screen)!.FindDeep("TarotInfo/2/Card/Forward")!.ActiveSelf);
        }
    }

    [Fact]
    public void Midnight_brings_the_next_days_gift()
    {
        EnterGame();
        GlobalManager.main_actor!.GetZubActivityController()!.GetNoobReward(1, null);
        Settle();
        var points = GlobalManager.main_actor!.GetGuideController()!;
        Assert.False(points.IsNeedHandle("celebration.novice"));
        TimeMgr.instance.SyncServerTime(TimeMgr.instance.serverUTCTime.AddSeconds(ZubActivityController.SecondsToMidnight + 2));
        Host.Run(1.5f);
        Assert.True(points.IsNeedHandle("celebration.novice"));
        Assert.Equal(2, Store.GetInt("login_days"));
    }

    [Theory]
    [InlineData(-2, 3, 0, 3)]
    [InlineData(0, 2.5, 0, 3)]
    [InlineData(10, 17, 10, 4)]
    [InlineData(14, 16, 14, 0)]
    [InlineData(-3, -1, 0, 0)]
    public void Period_is_cut_to_the_fourteen_days(double start, double end, int offset, int length)
    {
        var today = new DateTime(2030, 5, 1);
        Assert.Equal((offset, length), ActivityData.SpanOf(today.AddHours(9), today.AddDays(start), today.AddDays(end)));
    }

    private void Settle()
    {
        Host.Run(0.2f);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Host.Run(4.5f);
    }

    private void Tab(string screen, string name)
    {
        UIMgr.instance.GetUI(screen)!.GetWidget<ScrollView>("TogglePanel")!.Show(UIMgr.instance.GetUI(screen)!.FindDeep("List/" + name)!);
        Tap(screen, "List/" + name);
    }

    private void Tap(string screen, string path)
    {
        Settle();
        Assert.DoesNotContain(Logged, static line => line.Kind >= LogKind.Error);
        Assert.True(UIMgr.instance.IsUIActive(screen), $"{screen} should be open, not {UIMgr.instance.GetCurrentUI()?.uiName}");
        var button = Shown(UIMgr.instance.GetUI(screen)!)!;
        var at = PointerEvents.CameraOf(button)!.WorldToViewport(button.Transform.Position);
        PointerEvents.Current.Click(new Vector2(at.X * Host.Application.ScreenWidth, at.Y * Host.Application.ScreenHeight));
        Settle();

        SceneObject? Shown(SceneObject scope) => scope.Find(path) is { ActiveSelf: true } found ? found
            : scope.GetSubObjects().Where(child => child.ActiveSelf).Select(Shown).FirstOrDefault(deeper => deeper != null);
    }
}
