/*
 * Plays a whole sample game to check that new screens appear in front and that the back key leads
 * to the city. Tests open screens or travel, then call ReturnToCity, which presses the back key
 * until FindCityFault finds nothing wrong. Faults are collected in a list, so that one run can
 * report several, and asserted at the end. All tests share one game through the fixture, so each
 * must leave the city free for the next.
 */
using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// Checks that newly opened screens aren't covered by others, and that the back key always leads back to the city.
/// </summary>
public sealed class ScreenStackTests(ScreenStackTests.CityFixture city) : IClassFixture<ScreenStackTests.CityFixture>
{
    private const string BagScreen = "PacketUI", BattleScreen = "SkillPreviewCombatUI";

    /// <summary>
    /// Minigames that the back key doesn't close. They end by themselves or have their own buttons to leave.
    /// </summary>
    private static readonly string[] s_gamesWithoutBackKey =
        ["PuzzleUI", "PhyGameResultUI", "PhyGame_1UI", "PhyGame_2UI", "PhyGame_3UI", "PhyGame_4UI", "PhyGame_5UI"];

    /// <summary>Popups that open by themselves, whatever the player is doing.</summary>
    private static readonly string[] s_popups =
    [
        "LordLevelUpUI", "VIPLevelUpUI", "FirstStoredUI", "CompensationUI", "SpecialRewardUI", "CommonRewardUI",
        "CommonTipUI", "MessageBox",
    ];

    /// <summary>
    /// A test stops after this many faults, because after each one it takes long to find the way back to the city.
    /// </summary>
    private const int MaxFaults = 5;

    /// <summary>
    /// Starts empty in each test, because xUnit creates a new instance of the class for each one.
    /// Only the city is shared.
    /// </summary>
    private readonly List<string> _faults = [];

    private static UIMgr Screens => UIMgr.instance;

    /// <summary>
    /// The battle that has finished starting, or null. The city is a battle state as well, so it is
    /// left out by name.
    /// </summary>
    private static BattleState? CurrentBattle =>
        GlobalManager.instance.currentBattleState is { name: not "City", isStartOK: true } battle ? battle : null;

    /// <summary>
    /// Builds a new list on each call, so a list taken before a screen opens still holds only the
    /// earlier screens.
    /// </summary>
    private static List<XUI> ShownScreens =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false)
            .FindAll(ui => !ui.Object.IsBeingDestroyed && !IsNoticeOrOverlay(ui));

    [Fact]
    public void Every_screen_opens_in_front_and_the_back_key_leads_to_the_city()
    {
        var openedCount = 0;
        // Each screen is opened over the bag and over the world map. The background is shown anew
        // each time, because ReturnToCity closes it along with the screen.
        foreach (var background in (string[])[BagScreen, UIWorldMap.Screen])
        {
            foreach (var name in city.Game.Screens.Where(name =>
                UIRegistry.IsScreen(name) && !UIMgr.IsMainScreenOrOverlay(name) && name != BagScreen))
            {
                Screens.ShowUI(background);
                Run(0.1f);
                openedCount += Open(name, background) ? 1 : 0;
                ReturnToCity($"{name} over {background}");
            }
        }
        // Open returns false without a fault if a screen doesn't open. This range keeps the test
        // from passing when many of them silently fail to.
        Assert.InRange(openedCount, 900, 1100);

        EnterBattle();
        foreach (var name in s_popups)
        {
            Assert.True(Open(name, BattleScreen), name);
            Screens.OnEscape();
            Run(0.4f);
            // The back key must close the popup and nothing else, so the battle has to be the only
            // screen left.
            if (ShownScreens is not [{ uiName: BattleScreen }])
                AddFault($"{name} stays over the battle");
        }
        ReturnToCity("the battle");
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    /// <summary>
    /// Goes to random places in the game, presses the back key once or twice in each, and lets popups open at random
    /// moments.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void On_any_route_the_player_sees_every_popup_and_can_return_to_the_city(int seed)
    {
        // A seed always gives the same sequence of random numbers, and the route is part of each
        // fault, which helps to repeat a failure.
        var (random, pendingPopups, route) = (new Random(seed), new HashSet<string>(), new List<string>());
        (string Name, Action GoThere)[] destinations =
        [
            ("city", () => UIMain.ReturnToCity()),
            ("map", () => UIMain.RunBehindClouds(static () => UIWorldMap.Show(null))),
            ("campaign", UILevel.Show), ("island", () => GlobalManager.main_actor!.GetCTOController().EnterScene()),
            ("battle", EnterBattle), ("globe", UIEarthWorld.Show),
            ("realm", () => UIWorldMap.ShowAndMove(300, 300, false, 2, null, null, true)),
        ];
        for (var step = 0; step < 40; step++)
        {
            var (name, goThere) = destinations[random.Next(destinations.Length)];
            route.Add(name);
            // A battle or a CTO state is left by way of the city first. From anywhere else the
            // next journey starts directly, with whatever is open at that moment.
            if (CurrentBattle != null || GlobalManager.instance.currentCTOState != null)
                ReturnToCity(string.Join(' ', route), RemoveSeenPopups);
            goThere();
            // The second press comes at frame 29 + 29 = 58 at the latest, so it always falls
            // within the 60 frames. With a delay of 0, both fall on the same frame and the key is
            // pressed once.
            var (backFrame, secondBackDelay, popup, popupFrame) =
                (random.Next(30), random.Next(30), s_popups[random.Next(s_popups.Length)], random.Next(60));
            for (var frame = 0; frame < 60; frame++)
            {
                // Add returns false while the same popup is still waiting to be seen, so it isn't
                // queued twice. The set couldn't tell two of them apart.
                if (frame == popupFrame && pendingPopups.Add(popup))
                    city.Game.AddToPopupQueue(popup);
                if (frame == backFrame || frame == backFrame + secondBackDelay)
                    Screens.OnEscape();
                Run(0.05f);
                RemoveSeenPopups();
            }
        }
        // Up to eight different popups may still be waiting, so there is a round for each. The
        // frames after the return let the next one open, and it is checked before the following
        // return closes it.
        for (var i = 0; i < s_popups.Length; i++)
        {
            ReturnToCity(string.Join(' ', route), RemoveSeenPopups);
            Run(0.05f);
            WaitForScreens();
            RemoveSeenPopups();
        }
        ReturnToCity(string.Join(' ', route), RemoveSeenPopups);
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
        Assert.Empty(pendingPopups);

        // A popup counts as seen only while no clouds cover the screen and no other shown screen
        // has a panel in front of it. Being open isn't enough.
        void RemoveSeenPopups()
        {
            if (!UICloudLoading.IsCoveringScreen && ShownScreens is var shown)
                pendingPopups.RemoveWhere(name =>
                    shown.Find(ui => ui.uiName == name) is { } screen && FindCovering(screen.Object, shown).Count == 0);
        }
    }

    /// <summary>
    /// The first press comes while the clouds close or are closed and must be ignored, and the
    /// second must lead to the city. If both took effect, the second would reach the city itself,
    /// where the back key asks whether to leave the game, and FindCityFault would report that
    /// screen.
    /// </summary>
    [Fact]
    public void The_back_key_does_nothing_behind_clouds()
    {
        UIWorldMap.Show(null);
        Run(1);
        Screens.OnEscape();
        while (UICloudLoading.IsClosingOrClosed)
            Run(0.05f);
        Screens.OnEscape();
        Run(2);
        WaitForScreens();
        Run(2);
        Assert.Null(FindCityFault());
    }

    /// <summary>
    /// Waits until no loading screen is open. Sleeps between the frames, because loading takes real time, not game
    /// time.
    /// </summary>
    private static void WaitForScreens()
    {
        while (Screens.openingUILoadingCount > 0)
        {
            Thread.Sleep(1);
            Run(0.05f);
        }
    }

    /// <summary>
    /// Opens a screen and records a fault for each earlier screen that covers it. Returns false if the screen doesn't
    /// open. Notices and overlays are closed at once, without a check.
    /// </summary>
    private bool Open(string name, string background)
    {
        // Taken before opening, so that screens which the new one opens itself aren't counted as
        // covering it.
        var shownBefore = ShownScreens;
        if (city.Game.Open(name) is not { } screen)
            return false;
        if (IsNoticeOrOverlay(screen.Need<XUI>()))
            Screens.CloseUI(name);
        else
            FindCovering(screen, shownBefore)
                .ForEach(cover => AddFault($"{name} over {background}: {cover.uiName} covers it"));
        return true;
    }

    private void AddFault(string fault)
    {
        // The fault is added before the check, so the message of the fifth one, which ends the
        // test, includes it.
        _faults.Add(fault);
        Assert.True(_faults.Count < MaxFaults, string.Join('\n', _faults));
    }

    /// <summary>
    /// The panels are listed from back to front, and a screen covers another if any of its panels
    /// comes after the other's last one. With the panels map, shop, shop list, bag list, the shop
    /// ends at index 2 and the bag at index 3 covers it. Only the order matters, not whether the
    /// areas overlap. If the screen has no panel, the index is -1 and every other screen with a
    /// panel counts.
    /// </summary>
    private static List<XUI> FindCovering(SceneObject screen, List<XUI> others)
    {
        var panels = PanelList.Current.Panels.ToList();
        var screenIndex = panels.FindLastIndex(panel => panel.Object == screen || panel.Object.IsDescendantOf(screen));
        return others.FindAll(
            ui => ui.Object != screen
                && panels.FindIndex(screenIndex + 1, panel => panel.Object.GetComponentInParent<XUI>() == ui) >= 0);
    }

    private static void EnterBattle()
    {
        GlobalManager.main_actor!.GetSkillController().OnStartCombat(["H1", "H2"], ["H3", "H5"]);
        // Waits for the battle to start and its loading screens to close, for at most 10,000
        // frames. It then returns without an error, so a battle that never starts shows up only in
        // the caller's checks.
        for (var i = 0; i < 10_000 && (CurrentBattle == null || Screens.openingUILoadingCount > 0); i++)
        {
            Run(0.05f);
            Thread.Sleep(1);
        }
    }

    /// <summary>
    /// Each of the up to 1000 rounds runs four frames, 0.2 s of game time, so that the last action
    /// can take effect, and then takes one step toward the city. If the city is already free, no
    /// frame runs and runEachFrame isn't called.
    /// </summary>
    private void ReturnToCity(string situation, Action? runEachFrame = null)
    {
        for (var i = 0; i < 1000 && FindCityFault() != null; i++)
        {
            for (var frame = 0; frame < 4; frame++)
            {
                Run(0.05f);
                runEachFrame?.Invoke();
            }
            // The order matters: nothing is pressed during loading, and a paused battle is left
            // with its exit button before the back key is considered. On the main screen in the
            // city the key isn't pressed, since it would open the question whether to leave.
            if (Screens.openingUILoadingCount > 0)
                Thread.Sleep(1);
            else if (Screens.GetUI("BattlePauseUI") is { } pause)
                PointerEvents.Current.ClickOn(pause.Need("ExitBtn"));
            else if (Screens.GetCurrentUI() is { } minigame && s_gamesWithoutBackKey.Contains(minigame.uiName))
                minigame.CloseUI();
            else if (Screens.GetCurrentUI() is not UIMain || !UIMain.inCity)
                Screens.OnEscape();
        }
        if (FindCityFault() is not { } fault)
            return;
        // After a fault the way back is forced, so that the next situation starts from the city
        // and not from the same fault.
        AddFault($"{situation}: {fault}");
        UIMain.ReturnToCity();
        Run(2);
    }

    /// <summary>
    /// Returns null if the city is free, otherwise the first reason why not. The names are sorted,
    /// so the order in which the screens are found doesn't matter.
    /// </summary>
    private static string? FindCityFault()
    {
        if (ShownScreens.Select(ui => ui.uiName).Order().ToList() is not ["UIMainUI", UIZhuCheng.Screen] and var shown)
            return "left " + string.Join(' ', shown);
        if (!UIMain.inCity || !Screens.isInputEnabled || Screens.openingUICount + Screens.openingUILoadingCount > 0)
            return "the city isn't free";
        // Checks what a click on the portrait would hit, which also finds covering objects that
        // don't belong to a screen. If nothing is hit, that is a fault too.
        var portrait = Screens.GetUI("UIMainUI")!.Need("LordIcon");
        var camera = GlobalManager.uiCamera;
        var point = camera.WorldToViewport(portrait.GetPosition());
        var hit = PointerEvents.Current.Pick(
            new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight), out _);
        return hit?.GetComponentInParent<XUI>() is not UIMain ? $"{hit?.Path} covers the main screen"
            : FindCovering(Screens.GetUI("UIMainUI")!, ShownScreens).Count > 0
            ? "the city's signs cover the main screen" : null;
    }

    private static bool IsNoticeOrOverlay(XUI ui) => ui.isNotice || UIMgr.IsOverlay(ui.uiName);

    /// <summary>
    /// Advances in steps of 0.05 s, so Run(0.05f) is a single frame.
    /// </summary>
    private static void Run(float seconds) => GameHost.Current.Run(seconds, 0.05f);

    /// <summary>A player in the city, shared by all tests.</summary>
    public sealed class CityFixture : IDisposable
    {
        public CityFixture()
        {
            Game.Show("City");
            // Makes the back key in the city ask whether to leave the game, as after a login.
            UserPlatformMgr.instance.currentLoginAdapter = new MobilePlatformAdapter();
        }

        public SampleGame Game { get; } = new();

        public void Dispose() => Game.Dispose();
    }
}
