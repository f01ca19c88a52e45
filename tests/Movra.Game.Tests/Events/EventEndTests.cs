using Movra.Game.Tests.Core;
using Movra.Server;

namespace Movra.Game.Tests.Events;

public class EventEndTests
{
    [Fact]
    public void Events_that_begin_and_end_while_others_are_shown_come_and_go_and_the_asking_stops()
    {
        using var clock = new ManualClock();
        using var session = new Session();
        session.WatchTheEnd(clock);
    }

    [Fact]
    public void Goals_of_the_first_days_can_be_claimed_when_all_else_is_over()
    {
        using var clock = new ManualClock();
        using var session = new Session();
        session.ClaimLate(clock);
    }

    /// <summary>Made after the clock, which its server takes over.</summary>
    private sealed class Session() : EventTest("{}")
    {
        private const int Day = 86400;
        private const string Screen = "DailyActivityUI";

        protected override bool HasNpcActivity => false;

        public void WatchTheEnd(ManualClock clock)
        {
            EnterGame();
            Settle();
            clock.Advance(ZubActivityController.SecondsToMidnight - 20);
            Settle();
            UIDailyActivity.Show("4");
            Settle();
            Assert.Null(FindShown(Screen, "List/1"));
            LetPass(clock);
            Assert.NotNull(FindShown(Screen, "List/1"));

            clock.Advance(Store.GetInt("dailyActivity.periodActivityData.4.period.end_time")
                - TimeMgr.instance.GetTimeStamp() - 20);
            Settle();
            UIDailyActivity.Show("4");
            Settle();
            Assert.NotNull(FindShown(Screen, "List/4/Select"));

            LetPass(clock);
            Assert.Null(FindShown(Screen, "List/4"));
            Assert.NotNull(FindShown(Screen, "List/1/Select"));
            var asked = Requests();
            LetPass(clock);
            Assert.Equal(asked, Requests());
            Assert.NotEqual(0, asked);

            Tab(Screen, "3");
            Tap(Screen, "ShopAndRankBtn");
            Assert.True(UIMgr.instance.IsUIActive("PersonalActivityRankUI"));
        }

        public void ClaimLate(ManualClock clock)
        {
            SignIn();
            InTransaction(static tx =>
            {
                foreach (var (gift, _) in tx.Tables["payment_login_novice"])
                    tx.PlayerOf(1).ServerData.Set("novice." + gift, 2);
                foreach (var (gift, _) in tx.Tables["payment_login"])
                    tx.PlayerOf(1).Data.Set("login_days_fn." + gift, 2);
            });
            clock.Advance(24 * Day);
            EnterGame();
            UIMain.Show(false);
            Tap("UIMainUI", "CELEBRATION/Icon");
            Tab(UICelebration.Screen, "CastleGift");
            Tap(UICelebration.Screen, "list/0/TakeBtn");
            Assert.Equal(1, Store.GetInt("celebration.3.status.list.1"));
        }

        private void LetPass(ManualClock clock)
        {
            for (var second = 0; second < 40; second++)
            {
                clock.Advance(1);
                Settle(0.8f);
            }
        }

        private int Requests() =>
            Logged.Count(static line => line.Text.Contains("FeedAction.dailyActivity", StringComparison.Ordinal));
    }
}
