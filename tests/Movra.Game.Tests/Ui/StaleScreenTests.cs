using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Server;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// Checks that an open screen always shows what it would show if the player reopened it. The environment variable
/// MOVRA_OPEN, a pattern of screen names, replaces the screens that are checked by default.
/// </summary>
public sealed partial class StaleScreenTests : IDisposable
{
    private const int Day = 86400, MaxSecondsApart = 90;
    private const string LateGameScreen = "LoverUI";

    private static readonly Regex s_checkedScreens = new(Environment.GetEnvironmentVariable("MOVRA_OPEN") ?? """
        ^(Ancient(KingdomRebuild|StoreUI|TaskUI)|BuyAndUseEnItemUI|CastleBuildingInfoUI|CelebrationUI|DailyActivityUI
        |DecomposeShopUI|Hero(QualityBreach|UpgradeStar)UI|RankUI|ResetLordGeniusUI|SelectMarriageItemUI
        |DarknessActivityMergeUI|DigTreasureUI|EquipMaterialUI|ExchangeHeroStoneUI|GemComposeUI|HospitalCureSoldierUI
        |ImmigrationUI|InterestingPuzzleUI|KingdomActivityUI|LoverGiftUI|LoverSkillUI|MarchUseItemUI|MysteryStoreShopUI
        |PubLotteryUI|StoreUI|StrongestUnionStoreUI|TaskUI
        |TechnologyTechItemUI|ThemeActivitiesUI|Use(Item|LoverItem|Stamina)UI|VIPUI|WelfareActivityUI)$
        """, RegexOptions.IgnorePatternWhitespace);

    /// <summary>Screens that are allowed to look different when reopened, grouped by the reason.</summary>
    private static readonly Regex s_excludedScreens = new("""
        ^(UIMainUI|MainCityUI|WorldMapUI|CTO.*|ZhuChengUI|LevelUI|PhyGame.*  # Their scenes are animated.
        |ShowLottery.*|LevelCombat.*|Sweeps.*|LordLevelUpUI|Flow.*|Fly.*
        |WantedPosterUI|HistoricalBackgroundUI|Lover(CallRoom|Dance)UI       # They play an animation once.
        |UnionBuildingOperationUI                                            # LiveUpdateTests covers it.
        |InviteMainUI|.*Loading.*|Update.*                                   # Their content is random.
        |Network.*|OtherUI|.*Test.*|.*Debug.*|.*Guide.*|Logo.*|Login.*)$     # They show no data of the player.
        """, RegexOptions.IgnorePatternWhitespace);

    /// <summary>
    /// Parts of widgets' paths that aren't compared: the player's own choices, scrolled tab strips, arrows and speech
    /// bubbles that disappear after a while, and random suggestions, such as the crest of a new alliance.
    /// </summary>
    private static readonly string[] s_ignoredPaths =
    [
        "/NumSelectBar/", "/NumCrtl/", "/selectNum", "/np_btng/", "/talk/", "/unioncrest/UnionIcon",
        "/ToggleInfo/panel/preBtn", "/ToggleInfo/panel/nextBtn",
        "/StoredValueNewUI/UI/body/Offers/ButtomInfo/", "/StoredValueNewUI/UI/body/Offers/PanelBtn/",
    ];

    private static readonly Regex s_inputScreens = new(Environment.GetEnvironmentVariable("MOVRA_OPEN")
        ?? "^(GemSetBag|HospitalCureSoldier|LordEquipBag|Packet|SelectArmyToMarch|UseSpeedItem)UI$");

    /// <summary>
    /// Opens screens that need arguments and get their data from the server. A sample would replace this data.
    /// </summary>
    private static readonly Dictionary<string, Action> s_openers = new()
    {
        ["AllianceActivityContributionUI"] = UIAllianceActivityContribute.ShowUI,
        ["CrossWarRewardInfoUI"] = static () => UICrossWarRewardInfo.Show("personal"),
        ["HallowsRankUI"] = UIHallowRank.Show,
        ["HangupUI"] = static () => UIHangup.ShowUI([], null),
        ["KingdomEnhanceUI"] = static () => UIKingdomEnhance.Show("1"),
        ["KingdomNoticeUI"] = static () => UIKingdomNotice.Show(1),
        ["KingdomRewardUI"] = static () => UIKingdomReward.Show(1, true, ""),
        ["KingdomTitleUI"] = static () => UIKingdomTitle.Show(1, true, ""),
        ["MonsterInvadeRankUI"] = static () => UIMonsterInvadeRank.Show("personal"),
        ["OthersStrongestUnionUI"] = static () => UIOthersStrongestUnion.Show("2", false, true),
        ["StrongestUnionMemberFireUI"] = static () => GlobalManager.main_actor!.GetUnionController()
            .GetUnionMemberPostInfo(GlobalManager.main_actor!.GetUnionController().gid,
                static reply => UIStrongestUnionMemberFire.Show(reply.GetSubJsonTreeList("member"))),
        ["StrongestUnionUI"] = static () => UIStrongestUnion.Show(),
        ["UseResourceItemsUI"] = static () => UIUseResourceItems.ShowUI("W", int.MaxValue),
    };

    private readonly ManualClock _clock = new() { UtcNow = DateTimeOffset.UtcNow.Date.AddHours(9) };
    private readonly SampleGame _game;

    public StaleScreenTests()
    {
        _game = new SampleGame(faults: _faults);
        var start = _clock.UtcNow.AddSeconds(-Time.RealNow);
        GameHost.Current.FrameBegan += () => _clock.UtcNow = start.AddSeconds(Time.RealNow);
    }

    public void Dispose()
    {
        _game.Dispose();
        _clock.Dispose();
    }

    [Fact]
    public void An_open_screen_looks_the_same_when_reopened()
    {
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name =>
            UIRegistry.IsScreen(name) && s_checkedScreens.IsMatch(name)))
        {
            _game.Show(screen);
            foreach (var (index, tab) in FindTabs(screen).DefaultIfEmpty("").ToList().Index())
            {
                try
                {
                    if (index > 0)
                        _game.Show(screen);
                    faults.AddRange(FindDifferences(screen, tab));
                }
                catch (InvalidDataException)
                {
                    // The button that the sample taps is no longer there.
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Opens all screens in a row with the same player. This covers every screen, but few of their states.
    /// </summary>
    [Fact]
    public void Every_open_screen_stays_up_to_date()
    {
        _game.Show(LateGameScreen);
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name =>
            UIRegistry.IsScreen(name) && !s_excludedScreens.IsMatch(name)))
        {
            // Checks again, because the data may have changed just between the two readings.
            if (FindStaleWidgets(screen).Count > 0)
                faults.AddRange(FindStaleWidgets(screen));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Scroll_positions_and_input_survive_updates()
    {
        _game.Show(LateGameScreen);
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name =>
            UIRegistry.IsScreen(name) && !s_excludedScreens.IsMatch(name) && s_inputScreens.IsMatch(name)))
        {
            if (!Open(screen))
                continue;
            faults.AddRange(ViewState.FindInterruptedInput(screen, ReturnSoldiers));
            ViewState.SetEverything(screen);
            WaitForUpdates();
            var left = ViewState.Read(screen);
            ChangePlayer();
            GameHost.Current.Run(64, 16);
            WaitForUpdates();
            faults.AddRange(ViewState.FindChanges(left, ViewState.Read(screen)));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private List<string> FindStaleWidgets(string screen)
    {
        if (!Open(screen))
            return [];
        ChangePlayer();
        // Screens ask once a minute for data that the server doesn't push.
        GameHost.Current.Run(64, 16);
        WaitForUpdates();
        return ReadWidgets(screen) is { Count: > 0 } open && Open(screen)
            ? [.. Compare(open, ReadWidgets(screen))] : [];
    }

    /// <summary>
    /// Opens a screen as the game does if that needs no arguments, otherwise with the arguments of its sample.
    /// </summary>
    private bool Open(string screen)
    {
        UIMgr.instance.ResetAllUI("UIMainUI");
        if (s_openers.GetValueOrDefault(screen) is { } enter)
            enter();
        else
            typeof(XUI).Assembly.GetType($"Movra.Game.UI{screen[..^2]}")?.GetMethod("Show", [])?.Invoke(null, null);
        WaitForUpdates();
        if (!UIMgr.instance.IsUIActive(screen) && _game.Open(screen) is not null)
            WaitForUpdates();
        return UIMgr.instance.IsUIActive(screen);
    }

    private static IEnumerable<string> Compare(Dictionary<string, string> open, Dictionary<string, string> reopened) =>
        from place in open.Keys.Union(reopened.Keys)
        let before = open.GetValueOrDefault(place)
        let now = reopened.GetValueOrDefault(place)
        where !IsSame(before, now)
        select $"{place} is {before}, not {now}";

    private IEnumerable<string> FindDifferences(string screen, string tab)
    {
        ChooseTab(screen, tab);
        foreach (var cause in (Action[])[ChangePlayer, PassDay])
        {
            cause();
            if (ReadWidgets(screen) is not { Count: > 0 } open || _game.Reopen(screen) is null)
                yield break;
            ChooseTab(screen, tab);
            foreach (var difference in Compare(open, ReadWidgets(screen)))
                yield return $"{tab} {cause.Method.Name}: {difference}";
        }
    }

    private static List<string> FindTabs(string screen)
    {
        if (UIMgr.instance.GetUI(screen) is not { } go)
            return [];
        return
        [
            .. go.GetComponentsInChildren<UIToggleEx>(includeInactive: false).SelectMany(
                static tabs => tabs.Object.GetSubObjects(), static (tabs, tab) => $"{tabs.Object.Name}/{tab.Name}"),
            .. go.GetComponentsInChildren<XEventTabs>(includeInactive: false)
                .SelectMany(static tabs => tabs.Object.List("List"), static (_, tab) => "List/" + tab.Object.Name),
        ];
    }

    private static void ChooseTab(string screen, string tab)
    {
        var target = tab.Length > 0 ? UIMgr.instance.GetUI(screen)?.FindSubObjectRecursive(tab) : null;
        if (target is { ActiveInHierarchy: true })
            PointerEvents.Current.ClickOn(target);
        WaitForUpdates();
    }

    /// <summary>Returns the visible texts and sprites by the path of their widget.</summary>
    private static Dictionary<string, string> ReadWidgets(string screen) =>
        UIMgr.instance.GetUI(screen) is not { ActiveInHierarchy: true } go ? []
            : go.GetComponentsInChildren<Widget>(includeInactive: false)
                .Where(static widget => !Array.Exists(s_ignoredPaths, widget.Object.Path.Contains))
                .Select(static widget => (widget.Object.Path, Look: widget switch
                {
                    Label label => label.Text,
                    Sprite sprite => sprite.Image,
                    _ => "",
                } + (widget.Grey ? " (grey)" : "")))
                .Where(static seen => seen.Look.Length > 0).GroupBy(static seen => seen.Path)
                .ToDictionary(
                    static seen => seen.Key, static seen => string.Join(' ', seen.Select(static look => look.Look)));

    /// <summary>Whether two texts are equal, apart from times that have gone on between the readings.</summary>
    private static bool IsSame(string? open, string? reopened) => open == reopened
        || open != null && reopened != null && TimePattern.Replace(open, "") == TimePattern.Replace(reopened, "")
        && TimePattern.Matches(open)
            .Zip(TimePattern.Matches(reopened), static (open, reopened) => (ParseTime(open), ParseTime(reopened)))
            .All(
            static times => Math.Abs(times.Item1.Seconds - times.Item2.Seconds)
                <= Math.Max(MaxSecondsApart, Math.Min(times.Item1.Unit, times.Item2.Unit)));

    private static (int Seconds, int Unit) ParseTime(Match time)
    {
        if (time.Value.Split(' ') is not [var count, var name, _])
            return (time.Value.Split(':').Aggregate(0, static (sum, part) => sum * 60 + int.Parse(part)), 1);
        var unit = name switch { "s" => 1, "min" => 60, "h" => 3600, _ => Day };
        return (int.Parse(count) * unit, unit);
    }

    /// <summary>
    /// Changes the player's data on the server: items, resources, deeds, experience, buffs, soldiers and a purchase. An
    /// ally gets more soldiers.
    /// </summary>
    private void ChangePlayer()
    {
        _game.Server.Transactions.Run(static tx =>
        {
            var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId);
            var player = tx.PlayerOf(id);
            // Eggs only come from the dice park, which counts them itself.
            foreach (var (item, _) in tx.Tables["item"].Where(static item => item.Key != "EGG"))
                player.Change(item, 7);
            foreach (var currency in (string[])["G", "D", "W", "I", "S", "R", "M"])
                player.Change(currency, 1_234_567);
            foreach (var deed in typeof(Deed).GetFields().Where(static field => field.IsLiteral))
                player.CountDeed((string)deed.GetRawConstantValue()!, 3);
            player.AddLordExp(5000);
            foreach (var effect in (string[])["10_spd_build", "10_spd_technology", "10_spd_train", "10_spd_treat"])
                player.SetTimedBuff(effect, player.TimedBuff(effect) > 0.3 ? 0.2 : 0.4, tx.Now + Day);
            player.ChangeSoldiers("S1", 321);
            player.MarkChanged("soldier_list");
            Orders.Announce(player, tx.Tables, "102");
            var order = new JsonObject { ["c_order_id"] = player.Uidk + "_1", ["recharge_id"] = "102" };
            Orders.Deliver(player, order, static _ => true);
            if (player.Alliance is { } alliance)
                tx.PlayerOf(alliance.Members.First(static lord => lord.IsNpc).Id).ChangeSoldiers("S1", 4321);
        });
        WaitForUpdates();
    }

    private void ReturnSoldiers()
    {
        _game.Server.Transactions.Run(static tx =>
        {
            var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId);
            var player = tx.PlayerOf(id);
            player.ChangeSoldiers("S1", 321);
            player.MarkChanged("soldier_list");
        });
        WaitForUpdates();
    }

    /// <summary>Lets an hour pass, and then the rest of the day until just after midnight.</summary>
    private void PassDay()
    {
        Pass(3600);
        Pass(Day - _clock.UtcNow.ToUnixTimeSeconds() % Day + 3);

        static void Pass(float seconds)
        {
            for (var step = 0; step < 60; step++)
            {
                GameHost.Current.RunFrame(seconds / 60);
                WaitForServer();
            }
            // Requests at the end of a countdown may wait for the server's clock to reach that second.
            GameHost.Current.Run(2, 0.1f);
            WaitForUpdates();
        }
    }

    /// <summary>Waits until all replies and pushes have arrived and the screens show them.</summary>
    private static void WaitForUpdates()
    {
        // The socket answers in order, so with this reply, all earlier messages have arrived, too.
        GlobalManager.main_actor!.GetWorldController().ReqMarchQueueData();
        for (var frame = 0; frame < 15; frame++)
        {
            WaitForServer();
            GameHost.Current.RunFrame(0.1f);
        }
    }

    /// <summary>
    /// Waits for the server's replies. Meanwhile the game's time almost stops, or the client would take the data for
    /// outdated. While a socket message still has to be sent, time passes normally, because sending waits for a fixed
    /// step.
    /// </summary>
    /// <param name="orNotice">
    /// Also stops when the notice about a lost reply opens: other requests wait until the player closes it.
    /// </param>
    private static void WaitForServer(bool orNotice = false)
    {
        var sent = WebService.Current.MessagesSent;
        while (!(orNotice && UIMgr.instance.IsUIActive("CommonTipUI"))
            && (GlobalManager.requestMgr.isBusy || GlobalManager.main_actor!.GetWorldController().isQueueAwaited))
        {
            var isUnsent = !GlobalManager.requestMgr.isBusy && WebService.Current.PendingCount == 0
                && WebService.Current.MessagesSent == sent;
            if (!isUnsent)
                WebService.Current.WaitForActivity();
            GameHost.Current.RunFrame(isUnsent ? Time.FixedStep : 0.001f);
        }
    }

    [GeneratedRegex(@"\d+(:\d\d)+|\d+ (s|min|h|d) ago")]
    private static partial Regex TimePattern { get; }
}
