using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

/// <summary>What lies over what, and where the back key leads, from every place that a player can be in.</summary>
public sealed class LayerTests(LayerTests.City city) : IClassFixture<LayerTests.City>
{
    private const string Page = "PacketUI", Battle = "SkillPreviewCombatUI";

    /// <summary>Games that have to be played to their end, or left by their own buttons.</summary>
    private static readonly string[] s_keyless =
        ["PuzzleUI", "PhyGameResultUI", "PhyGame_1UI", "PhyGame_2UI", "PhyGame_3UI", "PhyGame_4UI", "PhyGame_5UI"];

    /// <summary>What comes up by itself, whatever the player is doing.</summary>
    private static readonly string[] s_popups =
    [
        "LordLevelUpUI", "VIPLevelUpUI", "FirstStoredUI", "CompensationUI", "SpecialRewardUI", "CommonRewardUI",
        "CommonTipUI", "MessageBox",
    ];

    /// <summary>Each costs a long search for the way home.</summary>
    private const int MostFaults = 5;

    private readonly List<string> _faults = [];

    private static UIMgr Screens => UIMgr.instance;

    private static BattleState? Fight =>
        GlobalManager.instance.currentBattleState is { name: not "City", isStartOK: true } fight ? fight : null;

    private static List<XUI> Shown =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false)
            .FindAll(ui => !ui.Object.IsDying && !IsPassing(ui));

    [Fact]
    public void Every_screen_lies_in_front_wherever_it_opens_and_the_back_key_leads_home()
    {
        var opened = 0;
        foreach (var place in (string[])[Page, UIWorldMap.Screen])
        {
            foreach (var name in city.Game.Screens.Where(name =>
                UIRegistry.IsScreen(name) && !UIMgr.IsBackground(name) && name != Page))
            {
                Screens.ShowUI(place);
                Run(0.1f);
                opened += Open(name, place) ? 1 : 0;
                GoHome($"{name} over {place}");
            }
        }
        Assert.InRange(opened, 900, 1100);

        EnterBattle();
        foreach (var name in s_popups)
        {
            Assert.True(Open(name, Battle), name);
            Screens.OnEscape();
            Run(0.4f);
            if (Shown is not [{ uiName: Battle }])
                Note($"{name} stays over the battle");
        }
        GoHome("the battle");
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    /// <summary>The key is pressed twice at every step, and popups fall due at any moment.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_way_the_player_takes_he_sees_every_popup_and_finds_the_city_in_order(int seed)
    {
        var (random, due, way) = (new Random(seed), new HashSet<string>(), new List<string>());
        (string Name, Action Go)[] places =
        [
            ("city", () => UIMain.ReturnToCity()),
            ("map", () => UIMain.BehindClouds(static () => UIWorldMap.Show(null))),
            ("campaign", UILevel.Show), ("island", () => GlobalManager.main_actor!.GetCTOController().EnterScene()),
            ("battle", EnterBattle), ("globe", UIEarthWorld.Show),
            ("realm", () => UIWorldMap.ShowAndMove(300, 300, false, 2, null, null, true)),
        ];
        for (var step = 0; step < 40; step++)
        {
            var (name, go) = places[random.Next(places.Length)];
            way.Add(name);
            if (Fight != null || GlobalManager.instance.currentCTOState != null)
                GoHome(string.Join(' ', way), Look);
            go();
            var (first, second, popup, late) =
                (random.Next(30), random.Next(30), s_popups[random.Next(s_popups.Length)], random.Next(60));
            for (var frame = 0; frame < 60; frame++)
            {
                if (frame == late && due.Add(popup))
                    city.Game.Queue(popup);
                if (frame == first || frame == first + second)
                    Screens.OnEscape();
                Run(0.05f);
                Look();
            }
        }
        for (var i = 0; i < s_popups.Length; i++)
        {
            GoHome(string.Join(' ', way), Look);
            Run(0.05f);
            AwaitScreens();
            Look();
        }
        GoHome(string.Join(' ', way), Look);
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
        Assert.Empty(due);

        void Look()
        {
            if (!UICloudLoading.IsHiding && Shown is var shown)
                due.RemoveWhere(name =>
                    shown.Find(ui => ui.uiName == name) is { } seen && CoversOf(seen.Object, shown).Count == 0);
        }
    }

    [Fact]
    public void The_back_key_does_not_reach_what_clouds_hide()
    {
        UIWorldMap.Show(null);
        Run(1);
        Screens.OnEscape();
        while (UICloudLoading.IsChanging)
            Run(0.05f);
        Screens.OnEscape();
        Run(2);
        AwaitScreens();
        Run(2);
        Assert.Null(CityFault());
    }

    /// <summary>Screens are read in their own time, however fast the game's goes by.</summary>
    private static void AwaitScreens()
    {
        while (Screens.openingUILoadingCount > 0)
        {
            Thread.Sleep(1);
            Run(0.05f);
        }
    }

    /// <summary>Opens a screen; nothing that was there before may cover it.</summary>
    private bool Open(string name, string place)
    {
        var before = Shown;
        if (city.Game.Open(name) is not { } screen)
            return false;
        if (IsPassing(screen.Need<XUI>()))
            Screens.CloseUI(name);
        else
            CoversOf(screen, before).ForEach(cover => Note($"{name} over {place}: {cover.uiName} covers it"));
        return true;
    }

    private void Note(string fault)
    {
        _faults.Add(fault);
        Assert.True(_faults.Count < MostFaults, string.Join('\n', _faults));
    }

    private static List<XUI> CoversOf(SceneObject screen, List<XUI> others)
    {
        var panels = PanelList.Current.Panels.ToList();
        var own = panels.FindLastIndex(panel => panel.Object == screen || panel.Object.IsDescendantOf(screen));
        return others.FindAll(
            ui => ui.Object != screen
                && panels.FindIndex(own + 1, panel => panel.Object.GetComponentInParent<XUI>() == ui) >= 0);
    }

    private static void EnterBattle()
    {
        GlobalManager.main_actor!.GetSkillController().OnStartCombat(["H1", "H2"], ["H3", "H5"]);
        for (var i = 0; i < 10_000 && (Fight == null || Screens.openingUILoadingCount > 0); i++)
        {
            Run(0.05f);
            Thread.Sleep(1);
        }
    }

    private void GoHome(string what, Action? look = null)
    {
        for (var i = 0; i < 1000 && CityFault() != null; i++)
        {
            for (var frame = 0; frame < 4; frame++)
            {
                Run(0.05f);
                look?.Invoke();
            }
            if (Screens.openingUILoadingCount > 0)
                Thread.Sleep(1);
            else if (Screens.GetUI("BattlePauseUI") is { } pause)
                PointerEvents.Current.ClickOn(pause.Need("ExitBtn"));
            else if (Screens.GetCurrentUI() is { } game && s_keyless.Contains(game.uiName))
                game.CloseUI();
            else if (Screens.GetCurrentUI() is not UIMain || !UIMain.inCity)
                Screens.OnEscape();
        }
        if (CityFault() is not { } fault)
            return;
        Note($"{what}: {fault}");
        UIMain.ReturnToCity();
        Run(2);
    }

    private static string? CityFault()
    {
        if (Shown.Select(ui => ui.uiName).Order().ToList() is not ["UIMainUI", UIZhuCheng.Screen] and var shown)
            return "left " + string.Join(' ', shown);
        if (!UIMain.inCity || !Screens.isInputEnabled || Screens.openingUICount + Screens.openingUILoadingCount > 0)
            return "the city isn't free";
        var head = Screens.GetUI("UIMainUI")!.Need("LordIcon");
        var camera = GlobalManager.uiCamera;
        var point = camera.WorldToViewport(head.GetPosition());
        var hit = PointerEvents.Current.Pick(
            new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight), out _);
        return hit?.GetComponentInParent<XUI>() is not UIMain ? $"{hit?.Path} covers the main screen"
            : CoversOf(Screens.GetUI("UIMainUI")!, Shown).Count > 0 ? "the signs cover the main screen" : null;
    }

    private static bool IsPassing(XUI ui) => ui.isNotice || UIMgr.IsOverlay(ui.uiName);

    private static void Run(float seconds) => GameHost.Current.Run(seconds, 0.05f);

    /// <summary>A player in his city, whom all tests share.</summary>
    public sealed class City : IDisposable
    {
        public City()
        {
            Game.Show("City");
            // As after a login: the back key in the city asks whether to leave the game.
            UserPlatformMgr.instance.currentLoginAdapter = new MobilePlatformAdapter();
        }

        public SampleGame Game { get; } = new();

        public void Dispose() => Game.Dispose();
    }
}
