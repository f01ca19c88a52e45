using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Server;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// On a screen that stays open the player sees, on each of its tabs, what he would see if he opened it anew.
/// MOVRA_OPEN, a pattern of names, looks at other screens than every run does.
/// </summary>
public sealed partial class StaleScreenTests : IDisposable
{
    private const int Day = 86400, SecondsApart = 90;
    private const string InLateGame = "LoverUI";

    private static readonly Regex s_looked = new(Environment.GetEnvironmentVariable("MOVRA_OPEN") ?? """
        ^(Ancient(KingdomRebuild|StoreUI|TaskUI)|BuyAndUseEnItemUI|CastleBuildingInfoUI|CelebrationUI|DailyActivityUI
        |DecomposeShopUI|Hero(QualityBreach|UpgradeStar)UI|RankUI|ResetLordGeniusUI|SelectMarriageItemUI
        |DarknessActivityMergeUI|DigTreasureUI|EquipMaterialUI|ExchangeHeroStoneUI|GemComposeUI|HospitalCureSoldierUI
        |ImmigrationUI|InterestingPuzzleUI|KingdomActivityUI|LoverGiftUI|LoverSkillUI|MarchUseItemUI|MysteryStoreShopUI
        |PubLotteryUI|StoreUI|StrongestUnionStoreUI|TaskUI
        |TechnologyTechItemUI|ThemeActivitiesUI|Use(Item|LoverItem|Stamina)UI|VIPUI|WelfareActivityUI)$
        """, RegexOptions.IgnorePatternWhitespace);

    /// <summary>Screens that rightly look otherwise when they are opened anew, by the reason.</summary>
    private static readonly Regex s_asOpened = new("""
        ^(UIMainUI|MainCityUI|WorldMapUI|CTO.*|ZhuChengUI|LevelUI|PhyGame.*  # Their scenes move.
        |ShowLottery.*|LevelCombat.*|Sweeps.*|LordLevelUpUI|Flow.*|Fly.*
        |WantedPosterUI|HistoricalBackgroundUI|Lover(CallRoom|Dance)UI       # They play something once.
        |UnionBuildingOperationUI                                            # OthersDeedsTests has a real building.
        |InviteMainUI|.*Loading.*|Update.*                                   # Chance chooses what they tell.
        |Network.*|OtherUI|.*Test.*|.*Debug.*|.*Guide.*|Logo.*|Login.*)$     # They show nothing that a player has.
        """, RegexOptions.IgnorePatternWhitespace);

    /// <summary>
    /// What the player chooses stays as he left it, and so does a strip of tabs. The arrows beside a hero go after a
    /// while, people fall silent, and chance proposes an alliance's first crest and the pack that is seen first.
    /// </summary>
    private static readonly string[] s_chosen =
    [
        "/NumSelectBar/", "/NumCrtl/", "/selectNum", "/np_btng/", "/talk/", "/unioncrest/UnionIcon",
        "/ToggleInfo/panel/preBtn", "/ToggleInfo/panel/nextBtn",
        "/StoredValueNewUI/UI/body/Offers/ButtomInfo/", "/StoredValueNewUI/UI/body/Offers/PanelBtn/",
    ];

    private static readonly Regex s_held = new(Environment.GetEnvironmentVariable("MOVRA_OPEN")
        ?? "^(GemSetBag|HospitalCureSoldier|LordEquipBag|Packet|SelectArmyToMarch|UseSpeedItem)UI$");

    /// <summary>Ways in that need arguments, for screens whose samples bring what only a server can tell.</summary>
    private static readonly Dictionary<string, Action> s_entrances = new()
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
    public void Open_equals_opened_anew()
    {
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name => UIRegistry.IsScreen(name) && s_looked.IsMatch(name)))
        {
            _game.Show(screen);
            foreach (var (index, tab) in Tabs(screen).DefaultIfEmpty("").ToList().Index())
            {
                try
                {
                    if (index > 0)
                        _game.Show(screen);
                    faults.AddRange(Differences(screen, tab));
                }
                catch (InvalidDataException)
                {
                    // What the sample taps has gone meanwhile.
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// One player opens all screens in a row, so few are seen in all their states, but every one is seen.
    /// </summary>
    [Fact]
    public void Every_open_screen_follows_what_the_player_gets_and_does()
    {
        _game.Show(InLateGame);
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name =>
            UIRegistry.IsScreen(name) && !s_asOpened.IsMatch(name)))
        {
            // Something else may have happened just between the two looks.
            if (Stale(screen).Count > 0)
                faults.AddRange(Stale(screen));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void What_the_player_reads_types_and_chooses_stays_while_things_happen()
    {
        _game.Show(InLateGame);
        List<string> faults = [];
        foreach (var screen in _game.Screens.Where(static name =>
            UIRegistry.IsScreen(name) && !s_asOpened.IsMatch(name) && s_held.IsMatch(name)))
        {
            if (!Open(screen))
                continue;
            faults.AddRange(ViewState.Dropped(screen, ComeHome));
            ViewState.Fill(screen);
            Settle();
            var left = ViewState.Read(screen);
            Hear();
            GameHost.Current.Run(64, 16);
            Settle();
            faults.AddRange(ViewState.Lost(left, ViewState.Read(screen)));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private List<string> Stale(string screen)
    {
        if (!Open(screen))
            return [];
        Hear();
        // What nobody tells of is asked for each minute.
        GameHost.Current.Run(64, 16);
        Settle();
        return Look(screen) is { Count: > 0 } open && Open(screen) ? [.. Compare(open, Look(screen))] : [];
    }

    /// <summary>
    /// Opens a screen as its entrance does, where that needs no arguments, and else with those of its sample.
    /// </summary>
    private bool Open(string screen)
    {
        UIMgr.instance.ResetAllUI("UIMainUI");
        if (s_entrances.GetValueOrDefault(screen) is { } enter)
            enter();
        else
            typeof(XUI).Assembly.GetType($"Movra.Game.UI{screen[..^2]}")?.GetMethod("Show", [])?.Invoke(null, null);
        Settle();
        if (!UIMgr.instance.IsUIActive(screen) && _game.Open(screen) is not null)
            Settle();
        return UIMgr.instance.IsUIActive(screen);
    }

    private static IEnumerable<string> Compare(Dictionary<string, string> open, Dictionary<string, string> anew) =>
        from place in open.Keys.Union(anew.Keys)
        let before = open.GetValueOrDefault(place)
        let now = anew.GetValueOrDefault(place)
        where !IsSame(before, now)
        select $"{place} is {before}, not {now}";

    private IEnumerable<string> Differences(string screen, string tab)
    {
        Choose(screen, tab);
        foreach (var happen in (Action[])[Hear, Sleep])
        {
            happen();
            if (Look(screen) is not { Count: > 0 } open || _game.Reopen(screen) is null)
                yield break;
            Choose(screen, tab);
            foreach (var difference in Compare(open, Look(screen)))
                yield return $"{tab} {happen.Method.Name}: {difference}";
        }
    }

    private static List<string> Tabs(string screen)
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

    private static void Choose(string screen, string tab)
    {
        var target = tab.Length > 0 ? UIMgr.instance.GetUI(screen)?.FindSubObjectRecursive(tab) : null;
        if (target is { ActiveInHierarchy: true })
            PointerEvents.Current.ClickOn(target);
        Settle();
    }

    /// <summary>The texts and pictures by their places.</summary>
    private static Dictionary<string, string> Look(string screen) =>
        UIMgr.instance.GetUI(screen) is not { ActiveInHierarchy: true } go ? []
            : go.GetComponentsInChildren<Widget>(includeInactive: false)
                .Where(static widget => !Array.Exists(s_chosen, widget.Object.Path.Contains))
                .Select(static widget => (widget.Object.Path, Look: widget switch
                {
                    Label label => label.Text,
                    Sprite sprite => sprite.Image,
                    _ => "",
                } + (widget.Grey ? " (grey)" : "")))
                .Where(static seen => seen.Look.Length > 0).GroupBy(static seen => seen.Path)
                .ToDictionary(
                    static seen => seen.Key, static seen => string.Join(' ', seen.Select(static look => look.Look)));

    /// <summary>Clocks may go on in between, and what was told of a while ago gets older.</summary>
    private static bool IsSame(string? open, string? anew) => open == anew
        || open != null && anew != null && Clock.Replace(open, "") == Clock.Replace(anew, "")
        && Clock.Matches(open).Zip(Clock.Matches(anew), static (open, anew) => (Read(open), Read(anew))).All(
            static times => Math.Abs(times.Item1.Seconds - times.Item2.Seconds)
                <= Math.Max(SecondsApart, Math.Min(times.Item1.Unit, times.Item2.Unit)));

    private static (int Seconds, int Unit) Read(Match time)
    {
        if (time.Value.Split(' ') is not [var count, var name, _])
            return (time.Value.Split(':').Aggregate(0, static (sum, part) => sum * 60 + int.Parse(part)), 1);
        var unit = name switch { "s" => 1, "min" => 60, "h" => 3600, _ => Day };
        return (int.Parse(count) * unit, unit);
    }

    /// <summary>Goods arrive, deeds count, a purchase is delivered, and an ally grows.</summary>
    private void Hear()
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
        Settle();
    }

    private void ComeHome()
    {
        _game.Server.Transactions.Run(static tx =>
        {
            var id = tx.Sql.Value<long>("SELECT MAX(id) FROM players WHERE id < @0", Lords.FirstNpcId);
            var player = tx.PlayerOf(id);
            player.ChangeSoldiers("S1", 321);
            player.MarkChanged("soldier_list");
        });
        Settle();
    }

    /// <summary>An hour goes by, and then the night.</summary>
    private void Sleep()
    {
        Pass(3600);
        Pass(Day - _clock.UtcNow.ToUnixTimeSeconds() % Day + 3);

        static void Pass(float seconds)
        {
            for (var step = 0; step < 60; step++)
            {
                GameHost.Current.RunFrame(seconds / 60);
                AwaitServer();
            }
            // What is asked anew at the end of a countdown waits for the server's second.
            GameHost.Current.Run(2, 0.1f);
            Settle();
        }
    }

    /// <summary>Answers and messages come, and what follows from them is drawn.</summary>
    private static void Settle()
    {
        // The socket answers in order: after this, all that was sent before has been heard.
        GlobalManager.main_actor!.GetWorldController().ReqMarchQueueData();
        for (var frame = 0; frame < 15; frame++)
        {
            AwaitServer();
            GameHost.Current.RunFrame(0.1f);
        }
    }

    /// <summary>
    /// Until the socket's next message goes out, which waits for its step, there is nothing to wait for. Then time nearly
    /// stands, or the client would take what it is told for old.
    /// </summary>
    /// <param name="orNotice">
    /// Also stops when the notice about a lost reply opens: other requests wait until the player closes it.
    /// </param>
    private static void AwaitServer(bool orNotice = false)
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
    private static partial Regex Clock { get; }
}
