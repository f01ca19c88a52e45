using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Server;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// Checks that an open screen always shows what it would show if the player reopened it. To check other screens than
/// usual, set the environment variable MOVRA_OPEN to a regular expression for their names.
/// </summary>
public sealed partial class StaleScreenTests : IDisposable
{
    private const int SecondsPerDay = 86400, MaxSecondsApart = 90;
    private const string LateGameScreen = "LoverUI";

    private static readonly Regex s_checkedScreens = new(Environment.GetEnvironmentVariable("MOVRA_OPEN") ?? """
        ^(Ancient(KingdomRebuild|StoreUI|TaskUI)|BuyAndUseEnItemUI|CastleBuildingInfoUI|CelebrationUI|DailyActivityUI
        |DecomposeShopUI|Hero(QualityBreach|UpgradeStar)UI|RankUI|ResetLordGeniusUI|SelectMarriageItemUI
        |DarknessActivityMergeUI|DigTreasureUI|EquipMaterialUI|ExchangeHeroStoneUI|GemComposeUI|HospitalCureSoldierUI
        |ImmigrationUI|InterestingPuzzleUI|KingdomActivityUI|LoverGiftUI|LoverSkillUI|MarchUseItemUI|MysteryStoreShopUI
        |PubLotteryUI|StoreUI|StrongestUnionStoreUI|TaskUI
        |TechnologyTechItemUI|ThemeActivitiesUI|Use(Item|LoverItem|Stamina)UI|VIPUI|WelfareActivityUI)$
        """, RegexOptions.IgnorePatternWhitespace);

    /// <summary>Screens that aren't compared, grouped by the reason.</summary>
    private static readonly Regex s_excludedScreens = new("""
        ^(UIMainUI|MainCityUI|WorldMapUI|CTO.*|ZhuChengUI|LevelUI|PhyGame.*  # Their scenes are animated.
        |ShowLottery.*|LevelCombat.*|Sweeps.*|LordLevelUpUI|Flow.*|Fly.*
        |WantedPosterUI|HistoricalBackgroundUI|Lover(CallRoom|Dance)UI       # They play an animation once.
        |UnionBuildingOperationUI                                            # LiveUpdateTests covers it.
        |InviteMainUI|.*Loading.*|Update.*                                   # Their content is random.
        |Network.*|OtherUI|.*Test.*|.*Debug.*|.*Guide.*|Logo.*|Login.*)$     # They show no data of the player.
        """, RegexOptions.IgnorePatternWhitespace);

    /// <summary>
    /// Widgets aren't compared if their path contains one of these texts. They may change without new data: by input,
    /// scrolling, time or chance.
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
    /// Actions that open screens with arguments. These screens load their data from the server, and opening their
    /// samples would replace it.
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
        var startTime = _clock.UtcNow.AddSeconds(-Time.RealNow);
        GameHost.Current.FrameBegan += () => _clock.UtcNow = startTime.AddSeconds(Time.RealNow);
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
                    // Skips this tab, because the button that the screen's sample taps has disappeared.
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Opens nearly all screens one after another with the same player. This covers many screens, but few of their
    /// states.
    /// </summary>
    [Fact]
    public void Every_open_screen_stays_up_to_date()
    {
        _game.Show(LateGameScreen);
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name =>
            UIRegistry.IsScreen(name) && !s_excludedScreens.IsMatch(name)))
        {
            // Checks a stale screen again and reports only the second result, because the data may have changed during
            // the first check.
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
            faults.AddRange(ViewState.FindLostInput(screen, ReturnSoldiers));
            ViewState.FillInputsAndScroll(screen);
            WaitForUpdates();
            var stateBefore = ViewState.ReadState(screen);
            ChangePlayer();
            GameHost.Current.Run(64, 16);
            WaitForUpdates();
            faults.AddRange(ViewState.FindChanges(stateBefore, ViewState.ReadState(screen)));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private List<string> FindStaleWidgets(string screen)
    {
        if (!Open(screen))
            return [];
        ChangePlayer();
        // Runs for more than a minute, because once a minute screens reload the data that the server doesn't push.
        GameHost.Current.Run(64, 16);
        WaitForUpdates();
        return ReadWidgets(screen) is { Count: > 0 } openWidgets && Open(screen)
            ? [.. Compare(openWidgets, ReadWidgets(screen))] : [];
    }

    /// <summary>
    /// Opens a screen as the game does or, if that fails, from its sample. Returns whether the screen is open.
    /// </summary>
    private bool Open(string screen)
    {
        UIMgr.instance.ResetAllUI("UIMainUI");
        if (s_openers.GetValueOrDefault(screen) is { } openDirectly)
            openDirectly();
        else
            typeof(XUI).Assembly.GetType($"Movra.Game.UI{screen[..^2]}")?.GetMethod("Show", [])?.Invoke(null, null);
        WaitForUpdates();
        if (!UIMgr.instance.IsUIActive(screen) && _game.Open(screen) is not null)
            WaitForUpdates();
        return UIMgr.instance.IsUIActive(screen);
    }

    private static IEnumerable<string> Compare(Dictionary<string, string> open, Dictionary<string, string> reopened) =>
        from path in open.Keys.Union(reopened.Keys)
        let openContent = open.GetValueOrDefault(path)
        let reopenedContent = reopened.GetValueOrDefault(path)
        where !IsSame(openContent, reopenedContent)
        select $"{path} is {openContent}, not {reopenedContent}";

    private IEnumerable<string> FindDifferences(string screen, string tab)
    {
        ChooseTab(screen, tab);
        foreach (var change in (Action[])[ChangePlayer, AdvanceToNextDay])
        {
            change();
            if (ReadWidgets(screen) is not { Count: > 0 } openWidgets || _game.Reopen(screen) is null)
                yield break;
            ChooseTab(screen, tab);
            foreach (var difference in Compare(openWidgets, ReadWidgets(screen)))
                yield return $"{tab} {change.Method.Name}: {difference}";
        }
    }

    private static List<string> FindTabs(string screen)
    {
        if (UIMgr.instance.GetUI(screen) is not { } screenObject)
            return [];
        return
        [
            .. screenObject.GetComponentsInChildren<UIToggleEx>(includeInactive: false).SelectMany(
                static tabs => tabs.Object.GetSubObjects(), static (tabs, tab) => $"{tabs.Object.Name}/{tab.Name}"),
            .. screenObject.GetComponentsInChildren<XEventTabs>(includeInactive: false)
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

    /// <summary>Returns the texts and sprites of the visible widgets, keyed by the widget's path.</summary>
    private static Dictionary<string, string> ReadWidgets(string screen) =>
        UIMgr.instance.GetUI(screen) is not { ActiveInHierarchy: true } screenObject ? []
            : screenObject.GetComponentsInChildren<Widget>(includeInactive: false)
                .Where(static widget => !Array.Exists(s_ignoredPaths, widget.Object.Path.Contains))
                .Select(static widget => (widget.Object.Path, Content: widget switch
                {
                    Label label => label.Text,
                    Sprite sprite => sprite.Image,
                    _ => "",
                } + (widget.Grey ? " (grey)" : "")))
                .Where(static entry => entry.Content.Length > 0).GroupBy(static entry => entry.Path)
                .ToDictionary(
                    static group => group.Key,
                    static group => string.Join(' ', group.Select(static entry => entry.Content)));

    /// <summary>
    /// Whether two texts are equal. Times in them may differ a little, because some time passes between the two
    /// readings.
    /// </summary>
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
        var unit = name switch { "s" => 1, "min" => 60, "h" => 3600, _ => SecondsPerDay };
        return (int.Parse(count) * unit, unit);
    }

    /// <summary>
    /// Changes the player's items, resources, task progress, experience, buffs and soldiers on the server, and delivers
    /// a purchase. An ally gets more soldiers too.
    /// </summary>
    private void ChangePlayer()
    {
        _game.Server.Transactions.Run(static tx =>
        {
            var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId);
            var player = tx.GetPlayer(id);
            // Leaves out eggs, because players get them only in the dice park, whose shop keeps its own count.
            foreach (var (item, _) in tx.Tables["item"].Where(static item => item.Key != "EGG"))
                player.ChangeGoods(item, 7);
            foreach (var currency in (string[])["G", "D", "W", "I", "S", "R", "M"])
                player.ChangeGoods(currency, 1_234_567);
            foreach (var deed in typeof(Deed).GetFields().Where(static field => field.IsLiteral))
                player.CountDeed((string)deed.GetRawConstantValue()!, 3);
            player.AddLordExp(5000);
            foreach (var effect in (string[])["10_spd_build", "10_spd_technology", "10_spd_train", "10_spd_treat"])
                player.SetTimedBuff(effect, player.TimedBuff(effect) > 0.3 ? 0.2 : 0.4, tx.Now + SecondsPerDay);
            player.ChangeSoldiers("S1", 321);
            player.MarkChanged("soldier_list");
            Orders.Announce(player, tx.Tables, "102");
            var order = new JsonObject { ["c_order_id"] = player.Uidk + "_1", ["recharge_id"] = "102" };
            Orders.Deliver(player, order, static _ => true);
            if (player.Alliance is { } alliance)
                tx.GetPlayer(alliance.Members.First(static lord => lord.IsNpc).Id).ChangeSoldiers("S1", 4321);
        });
        WaitForUpdates();
    }

    private void ReturnSoldiers()
    {
        _game.Server.Transactions.Run(static tx =>
        {
            var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId);
            var player = tx.GetPlayer(id);
            player.ChangeSoldiers("S1", 321);
            player.MarkChanged("soldier_list");
        });
        WaitForUpdates();
    }

    /// <summary>Advances the clock by an hour, and then to just after midnight.</summary>
    private void AdvanceToNextDay()
    {
        AdvanceClock(3600);
        AdvanceClock(SecondsPerDay - _clock.UtcNow.ToUnixTimeSeconds() % SecondsPerDay + 3);

        static void AdvanceClock(float seconds)
        {
            for (var step = 0; step < 60; step++)
            {
                GameHost.Current.RunFrame(seconds / 60);
                WaitForServer();
            }
            // Runs two more seconds, because a request at the end of a countdown may wait until the server's clock
            // reaches that time.
            GameHost.Current.Run(2, 0.1f);
            WaitForUpdates();
        }
    }

    /// <summary>Waits until all replies and pushes have arrived and the screens show them.</summary>
    private static void WaitForUpdates()
    {
        // Sends a request over the socket. Messages arrive in order, so its reply comes after all earlier messages.
        GlobalManager.main_actor!.GetWorldController().ReqMarchQueueData();
        for (var frame = 0; frame < 15; frame++)
        {
            WaitForServer();
            GameHost.Current.RunFrame(0.1f);
        }
    }

    /// <summary>
    /// Waits for the server's replies. The game's time almost stops meanwhile, so that the client's data doesn't become
    /// outdated. It passes normally while a socket message is unsent, because the client sends messages at fixed
    /// intervals of game time.
    /// </summary>
    /// <param name="orNotice">Whether to stop waiting when the notice about a lost reply opens. Other requests wait
    /// until the player closes it.</param>
    private static void WaitForServer(bool orNotice = false)
    {
        var sentBefore = WebService.Current.MessagesSent;
        while (!(orNotice && UIMgr.instance.IsUIActive("CommonTipUI"))
            && (GlobalManager.requestMgr.isBusy || GlobalManager.main_actor!.GetWorldController().isQueueAwaited))
        {
            var isUnsent = !GlobalManager.requestMgr.isBusy && WebService.Current.PendingCount == 0
                && WebService.Current.MessagesSent == sentBefore;
            if (!isUnsent)
                WebService.Current.WaitForActivity();
            GameHost.Current.RunFrame(isUnsent ? Time.FixedStep : 0.001f);
        }
    }

    [GeneratedRegex(@"\d+(:\d\d)+|\d+ (s|min|h|d) ago")]
    private static partial Regex TimePattern { get; }
}
