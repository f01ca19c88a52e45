using System.Globalization;
using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Ui;
using Movra.Server;

namespace Movra.Game.Tests.Events;

/// <summary>Who stays signed in through the nights has to see what a new login would show him.</summary>
public sealed class DailyResetTests() : ClockTest("""
    {"lord":{"lv":60,"exp":900000000},"soldier_list":{"S1":{"soldier_id":"S1","sum":9000,"curnum":9000}}}
    """, "late")
{
    private const int Day = 86400, Nights = 6;

    /// <summary>
    /// What only greets him, counts seconds from the login, grows by itself or is asked for by the screen that shows
    /// it.
    /// </summary>
    private static readonly string[] s_passing =
    [
        "last_time", "close_time", "reside_time", "buy_time", "now_local_time", "a_power", "a_power_t", ".now",
        "countDown", "group", "ancientView", "panic_buying", "financialFund.unlock", "pop_type",
    ];

    private static readonly string[] s_points =
    [
        "activityCalendar", "activityCalendar.news", "activityCalendar.LEAGUE", "activityCalendar.CROSS_ARENA",
        "celebration.novice", "celebration.gemLottery", "celebration.loginIns", "celebration.seven_day",
        "celebration.seven_day2", "gather.vip_gift", "gather.AllMonthCard", "gather.growthPlan", "gather.Divination",
        "themeActivities", "dailyActivity", "TaskView", "task.grow",
        "Recharge", "boatView", "kingdomActivity", FriendController.EVENT_Friend_Onekey, "activity.arena.attack_num",
        GuaJiController.RedPoint,
    ];

    [Fact]
    public void Nights_change_for_who_stays_what_they_change_for_who_signs_in_anew()
    {
        UIMain.Show(false);
        UseTheDayUp();
        UIActivityDate.Show();
        List<string> faults = [];
        for (var night = 1; night <= Nights; night++)
        {
            Clock.Advance(Day - Now % Day + 2);
            Settle();
            // A payment arrives while none of its events is open.
            var order = new JsonObject { ["c_order_id"] = $"1_night{night}", ["recharge_id"] = "102" };
            InTransaction(tx =>
            {
                Orders.Announce(tx.PlayerOf(1), tx.Tables, "102");
                Orders.Deliver(tx.PlayerOf(1), order, static _ => true);
            });
            Settle();
            var told = Request("IndexAction.run").res;
            faults.AddRange(Facts("", JsonNode.Parse(told.ToString()))
                .Where(fact => Plain(Store.GetString(fact.Path)) != Plain(fact.Value))
                .Select(fact => $"{night}: {fact.Path} is {fact.Value}, not {Store.GetString(fact.Path)}"));
            if (Running(told.GetSubJsonTree("activityCalendar.data")!) is var running && running != ShownRunning())
                faults.Add($"{night}: the calendar shows {ShownRunning()} events that run, not {running}");
            if (night == 1 && !Lit().Contains("kingdomActivity"))
                faults.Add("1: the festival that has begun should be lit");
        }
        Assert.Equal(
            InTransaction(tx => tx.PlayerOf(1).Alliance!.HelpRequestsFor(tx.PlayerOf(1)).Count),
            Player.Need<ZubEmailController>().GetMailRedNumByType(UnionRedPoint.Help));
        var stayed = Lit();
        // The city looks at the realm when it opens.
        EnterGame().GetWorldController().UpdateAncientState();
        Settle();
        faults.AddRange(Lit().Except(stayed).Select(static point => point + " should be lit"));
        faults.AddRange(stayed.Except(Lit()).Select(static point => point + " shouldn't be lit"));
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(60)));
    }

    [Fact]
    public void The_main_screen_doesnt_offer_yesterdays_finished_task()
    {
        InTransaction(tx =>
        {
            tx.PlayerOf(1).Data.Set("task_data.grow_task", new JsonObject());
            tx.PlayerOf(1).ServerData.GetOrAdd("tasks.waiting").Clear();
        });
        EnterGame();
        UIMain.Show(false);
        Request("BuildingAction.trainSoldier", "build_idu", "41", "soldier_id", "S1", "num_soldier", 100, "quick", 1);
        Settle();
        Assert.Contains("(100/100)", Offered());
        Clock.Advance(Day - Now % Day + 2);
        Settle();
        Assert.DoesNotContain("(100/100)", Offered());

        static string Offered() => UIMgr.instance.GetUI("UIMainUI")!.Need<UIMain>().xLabel("desc").Text;
    }

    [Theory]
    [InlineData("PersonalActivityUI", 3)]
    [InlineData("PuzzleUI", 5)]
    public void A_page_closes_when_its_event_is_over(string page, int days)
    {
        Clock.Advance(days * Day - Now % Day - 10);
        Settle();
        if (page == UIPuzzle.Screen)
            Player.GetActivityController().ActivityCalendar(static reply =>
                UIPuzzle.Show(reply.GetSubJsonTree("data.PUZZLE")!));
        else
            UIPersonalActivity.Show();
        Screen(page);
        Clock.Advance(12);
        Settle();
        Assert.False(IsOpen(page));
    }

    [Theory]
    [InlineData("gather.growthPlan", 60)]
    [InlineData("the ancient realm", 10)]
    public void What_ends_at_midnight_is_marked_no_more(string point, int days)
    {
        Clock.Advance(days * Day - Now % Day - 10);
        EnterGame().GetWorldController().UpdateAncientState();
        Settle();
        Assert.Contains(point, Lit());
        Clock.Advance(12);
        Settle();
        Assert.DoesNotContain(point, Lit());
    }

    [Fact]
    public void What_is_read_at_midnight_stays_in_view()
    {
        Clock.Advance(Day - Now % Day - 10);
        Settle();
        UIActivityDate.Show();
        Screen(UIActivityDate.Screen);
        UICelebration.Show("");
        Screen(UICelebration.Screen);
        string[] pages = [UIActivityDate.Screen, UICelebration.Screen];
        foreach (var page in pages)
            ViewState.Scroll(page);
        Settle();
        var places = pages.SelectMany(ViewState.ScrollPositions).ToDictionary();
        Assert.True(places.Count >= pages.Length);
        Clock.Advance(12);
        Settle();
        Assert.Empty(ViewState.Lost(places, pages.SelectMany(ViewState.ScrollPositions).ToDictionary()));
    }

    [Fact]
    public void The_harbour_is_marked_whenever_a_boat_has_come()
    {
        Assert.Contains("boatView", Lit());
        InTransaction(static tx =>
        {
            var offers = tx.PlayerOf(1).Data["boatView"]!;
            foreach (var kind in (string[])["normal", "special"])
                foreach (var (id, _) in offers[kind]!.AsObject().ToList())
                    offers[kind]![id] = Boat.Sold;
        });
        Player.GetZubCityController().GetBoatView(null);
        Settle();
        Assert.DoesNotContain("boatView", Lit());
        Clock.Advance(Day / 3 + 1);
        Settle();
        Assert.Contains("boatView", Lit());
    }

    private static List<string> Lit() =>
    [
        .. s_points.Where(static point => GlobalManager.main_actor!.GetGuideController().IsNeedHandle(point)),
        .. GlobalManager.main_actor!.GetZubActivityController().CheckRandomBox() ? (string[])["surprise boxes"] : [],
        .. GlobalManager.main_actor!.GetGuideController().GetAncientRedOpenState(GuideController.A_AncientWar)
            ? (string[])["the ancient realm"]
            : [],
    ];

    private static int Running(JsonTree calendar) => calendar.GetKeys()
        .Select(key => new ActivityData(key, calendar.GetSubJsonTree(key)!))
        .Where(static entry => !entry.IsPermanent && entry.CheckUnlock() is null)
        .Sum(static entry => entry.Periods.Count(static period => period.GetInt("status") == 1));

    private int ShownRunning() =>
        Screen(UIActivityDate.Screen).Object.GetComponentsInChildren<Label>(includeInactive: false)
            .Count(static line => line.Text == Localization.Get("dekaron_tips5"));

    /// <summary>Every value with its path, but for lists, which the client keeps in other forms.</summary>
    private static IEnumerable<(string Path, string Value)> Facts(string path, JsonNode? node) => node switch
    {
        _ when s_passing.Any(passing => path == passing || path.EndsWith(passing, StringComparison.Ordinal)) => [],
        JsonObject tree => tree.SelectMany(member =>
            Facts(path == "" ? member.Key : $"{path}.{member.Key}", member.Value)),
        System.Text.Json.Nodes.JsonArray => [],
        _ => [(path, $"{node}")],
    };

    private static string Plain(string value) => value.ToUpperInvariant() is "" or "FALSE" ? "0"
        : double.TryParse(value, CultureInfo.InvariantCulture, out var number) ? $"{number:0.######}"
        : value.ToUpperInvariant();

    private void UseTheDayUp()
    {
        var city = Player.GetZubCityController();
        GuaJiController.GetQuickHangUpReward(_ => Player.Need<GuaJiController>().get_gj_reward_times++);
        Items.EnergyAddByOverExp(20, null);
        city.AddLordStamina("PW2", 1, 1, true, static _ => { });
        city.TrainSoldierBuilding("S1", city.GetBuildIduById("B7"), 100, 0,
            ZubCityController.TrainSoldierType.UseDiamond,
            _ => Player.GetZubActivityController().GetDailyTaskReward("DQ_2", null));
        Player.Need<FriendController>().GetAndSendGift(null, false);
        Settle();
        InTransaction(tx => tx.PlayerOf(1).ServerData.Set("arena.fights", 5));
        Player.GetArenaController().GetArenaView(static _ => { }, 1);
        Settle();
    }

    /// <summary>Lets timers ring and answers come.</summary>
    private void Settle()
    {
        for (var quiet = 0; quiet < 30; quiet = GlobalManager.requestMgr.isBusy ? 0 : quiet + 1)
        {
            Thread.Sleep(5);
            Host.RunFrame(0.1f);
        }
    }
}
