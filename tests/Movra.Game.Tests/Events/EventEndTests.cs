using Movra.Game.Tests.Core;
using Movra.Server;

namespace Movra.Game.Tests.Events;

public class EventEndTests
{
    [Fact]
    public void An_open_screen_adds_new_events_removes_ended_ones_and_then_stops_its_requests()
    {
        using var clock = new ManualClock();
        using var session = new Session();
        session.KeepScreenOpenWhileEventsChange(clock);
    }

    [Fact]
    public void Rewards_of_the_first_days_can_be_claimed_when_other_events_are_over()
    {
        using var clock = new ManualClock();
        using var session = new Session();
        session.ClaimGiftAfterOtherEventsEnded(clock);
    }

    /// <summary>
    /// A client with its own server. Create the manual clock first, because the server keeps the clock that is set when
    /// it starts.
    /// </summary>
    private sealed class Session() : EventTest("{}")
    {
        private const int SecondsPerDay = 86400;
        private const string ActivityScreen = "DailyActivityUI";

        protected override bool HasNpcActivity => false;

        public void KeepScreenOpenWhileEventsChange(ManualClock clock)
        {
            EnterGame();
            WaitUntilIdle();
            clock.Advance(ZubActivityController.SecondsToMidnight - 20);
            WaitUntilIdle();
            UIDailyActivity.Show("4");
            WaitUntilIdle();
            Assert.Null(FindVisible(ActivityScreen, "List/1"));
            Pass40Seconds(clock);
            Assert.NotNull(FindVisible(ActivityScreen, "List/1"));

            clock.Advance(Store.GetInt("dailyActivity.periodActivityData.4.period.end_time")
                - TimeMgr.instance.GetTimeStamp() - 20);
            WaitUntilIdle();
            UIDailyActivity.Show("4");
            WaitUntilIdle();
            Assert.NotNull(FindVisible(ActivityScreen, "List/4/Select"));

            Pass40Seconds(clock);
            Assert.Null(FindVisible(ActivityScreen, "List/4"));
            Assert.NotNull(FindVisible(ActivityScreen, "List/1/Select"));
            var requestsBefore = CountRequests();
            Pass40Seconds(clock);
            Assert.Equal(requestsBefore, CountRequests());
            Assert.NotEqual(0, requestsBefore);

            OpenTab(ActivityScreen, "3");
            Tap(ActivityScreen, "ShopAndRankBtn");
            Assert.True(UIMgr.instance.IsUIActive("PersonalActivityRankUI"));
        }

        public void ClaimGiftAfterOtherEventsEnded(ManualClock clock)
        {
            SignIn();
            InTransaction(static tx =>
            {
                foreach (var (giftId, _) in tx.Tables["payment_login_novice"])
                    tx.GetPlayer(1).ServerData.Set("novice." + giftId, 2);
                foreach (var (giftId, _) in tx.Tables["payment_login"])
                    tx.GetPlayer(1).Data.Set("login_days_fn." + giftId, 2);
            });
            clock.Advance(24 * SecondsPerDay);
            EnterGame();
            UIMain.Show(false);
            Tap("UIMainUI", "CELEBRATION/Icon");
            OpenTab(UICelebration.Screen, "CastleGift");
            Tap(UICelebration.Screen, "list/0/TakeBtn");
            Assert.Equal(1, Store.GetInt("celebration.3.status.list.1"));
        }

        private void Pass40Seconds(ManualClock clock)
        {
            for (var second = 0; second < 40; second++)
            {
                clock.Advance(1);
                WaitUntilIdle(0.8f);
            }
        }

        private int CountRequests() =>
            Logged.Count(static line => line.Text.Contains("FeedAction.dailyActivity", StringComparison.Ordinal));
    }
}
