/*
 * Checks that a client which stays signed in over midnight ends up in the state that a new login
 * would give. The tests move the clock to just after midnight, let timers and requests finish with
 * WaitUntilIdle, and then look at the client's store, screens and red points. InTransaction reads
 * or changes the player on the server, and the client learns of such changes only through a later
 * request or login. Most of the waiting is needed because replies arrive over several frames.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Ui;
using Movra.Server;

namespace Movra.Game.Tests.Events;

/// <summary>Tests what changes at midnight for a player who stays signed in.</summary>
public sealed class DailyResetTests() : ClockTest("""
    {"lord":{"lv":60,"exp":900000000},"soldier_list":{"S1":{"soldier_id":"S1","sum":9000,"curnum":9000}}}
    """, "late")
{
    private const int SecondsPerDay = 86400, NightCount = 6;

    /// <summary>
    /// Endings of the paths of data that may differ after a new login: greetings, times counted from the login,
    /// values that grow over time, and data that screens request when they open.
    /// </summary>
    private static readonly string[] s_ignoredPathEndings =
    [
        "last_time", "close_time", "reside_time", "buy_time", "now_local_time", "a_power", "a_power_t", ".now",
        "countDown", "group", "ancientView", "panic_buying", "financialFund.unlock", "pop_type",
    ];

    /// <summary>
    /// The red points that VisibleRedPoints asks the guide controller about. One that is missing
    /// here is not compared by any test.
    /// </summary>
    private static readonly string[] s_redPoints =
    [
        "activityCalendar", "activityCalendar.news", "activityCalendar.LEAGUE", "activityCalendar.CROSS_ARENA",
        "celebration.novice", "celebration.gemLottery", "celebration.loginIns", "celebration.seven_day",
        "celebration.seven_day2", "gather.vip_gift", "gather.AllMonthCard", "gather.growthPlan", "gather.Divination",
        "themeActivities", "dailyActivity", "TaskView", "task.grow",
        "Recharge", "boatView", "kingdomActivity", FriendController.EVENT_Friend_Onekey, "activity.arena.attack_num",
        GuaJiController.RedPoint,
    ];

    [Fact]
    public void A_player_who_stays_signed_in_sees_the_same_as_after_a_new_login()
    {
        UIMain.Show(false);
        // Uses up what midnight gives back, since limits that were never touched would look right
        // even without a reset.
        UseUpDailyLimits();
        // Stays open during the nights, because CountShownAsRunning counts the labels on this
        // screen.
        UIActivityDate.Show();
        // Collects the differences instead of stopping at the first, so that one run shows what
        // went wrong on which night.
        List<string> differences = [];
        for (var night = 1; night <= NightCount; night++)
        {
            // Moves to two seconds after the next midnight. If 80000 seconds of the day have
            // passed, this is 86400 - 80000 + 2 = 6402 seconds.
            Clock.Advance(SecondsPerDay - Now % SecondsPerDay + 2);
            WaitUntilIdle();
            // Delivers a purchase. Events that count purchases have to update although their screens are closed.
            var order = new JsonObject { ["c_order_id"] = $"1_night{night}", ["recharge_id"] = "102" };
            // The order id contains the night, so each delivery is a new order.
            InTransaction(tx =>
            {
                Orders.Announce(tx.GetPlayer(1), tx.Tables, "102");
                Orders.Deliver(tx.GetPlayer(1), order, static _ => true);
            });
            WaitUntilIdle();
            var serverData = Request("IndexAction.run").res;
            // Goes through the paths the server sends, so a value that exists only in the client's
            // store is not noticed.
            differences.AddRange(Flatten("", JsonNode.Parse(serverData.ToString()))
                .Where(entry => Normalize(Store.GetString(entry.Path)) != Normalize(entry.Value))
                .Select(entry => $"{night}: {entry.Path} is {entry.Value}, not {Store.GetString(entry.Path)}"));
            if (CountRunningEvents(serverData.GetSubJsonTree("activityCalendar.data")!) is var runningEventCount
                && runningEventCount != CountShownAsRunning())
                differences.Add(
                    $"{night}: the calendar shows {CountShownAsRunning()} running events, not {runningEventCount}");
            if (night == 1 && !VisibleRedPoints().Contains("kingdomActivity"))
                differences.Add("1: the festival that has begun should have a red point");
        }
        // Requests for help are counted on both sides, as their number is not among the data
        // compared above.
        Assert.Equal(
            InTransaction(tx => tx.GetPlayer(1).Alliance!.HelpRequestsFor(tx.GetPlayer(1)).Count),
            Player.Need<ZubEmailController>().GetMailRedNumByType(UnionRedPoint.Help));
        // Has to be read before EnterGame, which loads the state that the old one is compared
        // with.
        var redPointsBeforeLogin = VisibleRedPoints();
        // Updates the state of the ancient realm, as opening the city does.
        EnterGame().GetWorldController().UpdateAncientState();
        WaitUntilIdle();
        // Compares in both directions: first red points that only the new login shows, then those
        // that should have gone.
        differences.AddRange(VisibleRedPoints().Except(redPointsBeforeLogin)
            .Select(static redPoint => redPoint + " should have a red point"));
        differences.AddRange(redPointsBeforeLogin.Except(VisibleRedPoints())
            .Select(static redPoint => redPoint + " should have no red point"));
        // Shows at most 60 differences, to keep the message readable.
        Assert.True(differences.Count == 0, string.Join('\n', differences.Take(60)));
    }

    [Fact]
    public void The_main_screen_doesnt_show_yesterdays_finished_task()
    {
        // Removes growth tasks and waiting tasks on the server before EnterGame loads the data, so
        // the client starts without them.
        InTransaction(tx =>
        {
            tx.GetPlayer(1).Data.Set("task_data.grow_task", new JsonObject());
            tx.GetPlayer(1).ServerData.GetOrAdd("tasks.waiting").Clear();
        });
        EnterGame();
        UIMain.Show(false);
        // Training 100 soldiers at once completes the task, which is then shown as (100/100).
        Request("BuildingAction.trainSoldier", "build_idu", "41", "soldier_id", "S1", "num_soldier", 100, "quick", 1);
        WaitUntilIdle();
        Assert.Contains("(100/100)", TaskText());
        Clock.Advance(SecondsPerDay - Now % SecondsPerDay + 2);
        WaitUntilIdle();
        Assert.DoesNotContain("(100/100)", TaskText());

        // Reads the label again on each call, as its text is expected to change at midnight.
        static string TaskText() => UIMgr.instance.GetUI("UIMainUI")!.Need<UIMain>().xLabel("desc").Text;
    }

    [Fact]
    public void A_level_without_attempts_left_can_be_fought_again_at_midnight_while_its_page_is_open()
    {
        var level = Player.GetMainlineController().GetLatestLevel();
        // Set on the server before the page opens; 99 fights are more than the level allows, so
        // the button starts out grey.
        InTransaction(tx => tx.GetPlayer(1).Data.Set($"dungeonView.dayoff.no_.{level}.num", 99));
        UILevelInfo.Show("", level);
        var button = Screen("LevelInfoUI").xWidget<Widget>("BattleBtn");
        Assert.True(button.Grey);
        Clock.Advance(SecondsPerDay - Now % SecondsPerDay + 2);
        WaitUntilIdle();
        // The same button as before is checked, so the open page itself must have been updated.
        Assert.False(button.Grey);
    }

    [Theory]
    [InlineData("PersonalActivityUI", 3)]
    [InlineData("PuzzleUI", 5)]
    public void A_page_closes_when_its_event_is_over(string page, int days)
    {
        // Moves to ten seconds before the last midnight of the event. With 3 days and 80000
        // seconds of today gone, this is 259200 - 80000 - 10 = 179190 seconds. The 12 seconds
        // added later then end two seconds after midnight.
        Clock.Advance(days * SecondsPerDay - Now % SecondsPerDay - 10);
        WaitUntilIdle();
        // The puzzle page needs the data of its event, so it is opened from the reply to a
        // calendar request.
        if (page == UIPuzzle.Screen)
            Player.GetActivityController().ActivityCalendar(static reply =>
                UIPuzzle.Show(reply.GetSubJsonTree("data.PUZZLE")!));
        else
            UIPersonalActivity.Show();
        // Makes sure the page is there before midnight; otherwise the final check would pass for a
        // page that never opened.
        Screen(page);
        Clock.Advance(12);
        WaitUntilIdle();
        Assert.False(IsOpen(page));
    }

    [Theory]
    [InlineData("gather.growthPlan", 60)]
    [InlineData("the ancient realm", 10)]
    public void Red_points_disappear_when_their_event_ends_at_midnight(string redPoint, int days)
    {
        Clock.Advance(days * SecondsPerDay - Now % SecondsPerDay - 10);
        EnterGame().GetWorldController().UpdateAncientState();
        WaitUntilIdle();
        // Shows that the red point existed just before the end, without which its absence
        // afterwards would mean nothing.
        Assert.Contains(redPoint, VisibleRedPoints());
        Clock.Advance(12);
        WaitUntilIdle();
        Assert.DoesNotContain(redPoint, VisibleRedPoints());
    }

    [Fact]
    public void Scroll_positions_are_kept_at_midnight()
    {
        Clock.Advance(SecondsPerDay - Now % SecondsPerDay - 10);
        WaitUntilIdle();
        UIActivityDate.Show();
        Screen(UIActivityDate.Screen);
        UICelebration.Show("");
        Screen(UICelebration.Screen);
        string[] pages = [UIActivityDate.Screen, UICelebration.Screen];
        // A list at its start would look the same after being reset, so the lists are moved away
        // from it first.
        foreach (var page in pages)
            ViewState.ScrollToMiddle(page);
        WaitUntilIdle();
        var scrollPositions = pages.SelectMany(ViewState.ReadScrollPositions).ToDictionary();
        // Guards against comparing nothing: with no positions found, the check at the end would
        // pass.
        Assert.True(scrollPositions.Count >= pages.Length);
        Clock.Advance(12);
        WaitUntilIdle();
        Assert.Empty(
            ViewState.FindChanges(scrollPositions, pages.SelectMany(ViewState.ReadScrollPositions).ToDictionary()));
    }

    [Fact]
    public void The_harbour_has_a_red_point_whenever_a_boat_has_arrived()
    {
        Assert.Contains("boatView", VisibleRedPoints());
        InTransaction(static tx =>
        {
            var boatOffers = tx.GetPlayer(1).Data["boatView"]!;
            // ToList takes a copy of the offers, because the loop assigns to the object it would
            // otherwise be enumerating.
            foreach (var kind in (string[])["normal", "special"])
                foreach (var (id, _) in boatOffers[kind]!.AsObject().ToList())
                    boatOffers[kind]![id] = Boat.Sold;
        });
        // Fetches the changed offers, as the transaction altered only the server's data.
        Player.GetZubCityController().GetBoatView(null);
        WaitUntilIdle();
        Assert.DoesNotContain("boatView", VisibleRedPoints());
        // A third of a day is 28800 seconds, or eight hours; one second more passes the moment at
        // which the next boat arrives.
        Clock.Advance(SecondsPerDay / 3 + 1);
        WaitUntilIdle();
        Assert.Contains("boatView", VisibleRedPoints());
    }

    /// <summary>
    /// Adds two conditions that are not among the keys of `s_redPoints`, under plain names. Takes
    /// the main actor afresh on each call, so it also works after EnterGame has been called again.
    /// </summary>
    private static List<string> VisibleRedPoints() =>
    [
        .. s_redPoints.Where(static redPoint => GlobalManager.main_actor!.GetGuideController().IsNeedHandle(redPoint)),
        .. GlobalManager.main_actor!.GetZubActivityController().CheckRandomBox() ? (string[])["surprise boxes"] : [],
        .. GlobalManager.main_actor!.GetGuideController().GetAncientRedOpenState(GuideController.A_AncientWar)
            ? (string[])["the ancient realm"]
            : [],
    ];

    /// <summary>
    /// Counts periods rather than events: an event with two periods of status 1 counts twice.
    /// Permanent events, and those for which CheckUnlock returns something, are left out.
    /// </summary>
    private static int CountRunningEvents(JsonTree calendar) => calendar.GetKeys()
        .Select(key => new ActivityData(key, calendar.GetSubJsonTree(key)!))
        .Where(static entry => !entry.IsPermanent && entry.CheckUnlock() is null)
        .Sum(static entry => entry.Periods.Count(static period => period.GetInt("status") == 1));

    /// <summary>
    /// Needs the calendar screen to be open, and skips inactive labels so that hidden entries do
    /// not count.
    /// </summary>
    private int CountShownAsRunning() =>
        Screen(UIActivityDate.Screen).Object.GetComponentsInChildren<Label>(includeInactive: false)
            .Count(static label => label.Text == Localization.Get("dekaron_tips5"));

    /// <summary>
    /// Returns all values with their paths. Skips the ignored paths, and lists, which the client stores in another
    /// format.
    /// </summary>
    private static IEnumerable<(string Path, string Value)> Flatten(string path, JsonNode? node) => node switch
    {
        _ when s_ignoredPathEndings.Any(ignored =>
            path == ignored || path.EndsWith(ignored, StringComparison.Ordinal)) => [],
        JsonObject tree => tree.SelectMany(member =>
            Flatten(path == "" ? member.Key : $"{path}.{member.Key}", member.Value)),
        System.Text.Json.Nodes.JsonArray => [],
        _ => [(path, $"{node}")],
    };

    /// <summary>
    /// Makes values comparable that both sides write differently: "" and "False" become "0", "1.50"
    /// becomes "1.5", and other text is compared without regard to case. A value that is empty on
    /// one side therefore equals 0 or false on the other.
    /// </summary>
    private static string Normalize(string value) => value.ToUpperInvariant() is "" or "FALSE" ? "0"
        : double.TryParse(value, CultureInfo.InvariantCulture, out var number) ? $"{number:0.######}"
        : value.ToUpperInvariant();

    private void UseUpDailyLimits()
    {
        var cityController = Player.GetZubCityController();
        // Raises the client's counter in the reply, so it grows only once the server has answered.
        GuaJiController.GetQuickHangUpReward(_ => Player.Need<GuaJiController>().get_gj_reward_times++);
        Items.EnergyAddByOverExp(20, null);
        cityController.AddLordStamina("PW2", 1, 1, true, static _ => { });
        // Asks for the daily task's reward in the reply, because the task counts as done only
        // after the training.
        cityController.TrainSoldierBuilding("S1", cityController.GetBuildIduById("B7"), 100, 0,
            ZubCityController.TrainSoldierType.UseDiamond,
            _ => Player.GetZubActivityController().GetDailyTaskReward("DQ_2", null));
        Player.Need<FriendController>().GetAndSendGift(null, false);
        WaitUntilIdle();
        // Sets the used arena fights on the server; the request below then brings the number to
        // the client.
        InTransaction(tx => tx.GetPlayer(1).ServerData.Set("arena.fights", 5));
        Player.GetArenaController().GetArenaView(static _ => { }, 1);
        WaitUntilIdle();
    }

    /// <summary>
    /// Runs the game until no request has been pending for 30 frames in a row, so that timers can fire and replies can
    /// arrive.
    /// </summary>
    private void WaitUntilIdle()
    {
        // The request manager is checked after each frame, and one pending request sets the count
        // back to 0. The shortest wait is 30 frames, or 3 seconds of game time. There is no upper
        // limit, so a request that stays pending keeps the loop running.
        for (var idleFrames = 0; idleFrames < 30; idleFrames = GlobalManager.requestMgr.isBusy ? 0 : idleFrames + 1)
        {
            // Gives the threads that answer requests some real time, which frames alone do not
            // provide.
            Thread.Sleep(5);
            Host.RunFrame(0.1f);
        }
    }
}
