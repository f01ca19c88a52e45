/*
 * Plays 400 seeded random steps against a running SampleGame, then closes what is left and
 * examines the main screen. DoRandomStep picks an action, and RunStep and Run note its name in
 * _steps, so that a failing Check can print the latest twelve. Errors reach _errors through the
 * static Log.Written event, which is subscribed in the constructor and released in Dispose.
 * Everything random comes from _random, so adding, removing or reordering a draw changes what a
 * seed plays.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Movra.Engine.Widgets;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// Taps at random in a city while dialogs open at any moment, and checks that the main screen still works afterwards.
/// </summary>
public sealed class RandomPlayTests : IDisposable
{
    /// <summary>
    /// These may stay open at the end, and the closing loop doesn't press back on them.
    /// </summary>
    private static readonly string[] s_permanentScreens =
        ["UIMainUI", "ZhuChengUI", "AutoHiddenMessageUI", "HorseRaceLampUI"];

    /// <summary>
    /// The only screens whose widgets are tapped. Other screens send requests, whose varying duration would make runs
    /// with the same seed differ.
    /// </summary>
    private static readonly string[] s_tappedScreens =
        ["MessageBox", "CommonTipUI", "HorseRaceLampUI", "CloudLoadingUI"];

    private readonly SampleGame _game = new();
    private readonly List<string> _steps = [];
    /// <summary>
    /// A concurrent queue, so that messages logged on other threads can be added while the test
    /// reads it.
    /// </summary>
    private readonly ConcurrentQueue<string> _errors = [];
    private Random _random = null!;
    /// <summary>
    /// Goes up by one for each notice shown and down by one for each callback, so a missing
    /// callback leaves it above zero and a repeated one pushes it below.
    /// </summary>
    private int _unansweredNotices;

    public RandomPlayTests() => Log.Written += OnLog;

    private static UIMgr Screens => UIMgr.instance;

    /// <summary>
    /// A screen marked for destruction can still hang in the tree, so it is filtered out here.
    /// </summary>
    private static List<XUI> ShownScreens =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false)
            .FindAll(ui => !ui.Object.IsBeingDestroyed);

    public void Dispose()
    {
        // The event is static and would keep this instance listening after the test. Leaving it
        // first also keeps messages from the shutdown out of _errors.
        Log.Written -= OnLog;
        _game.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void After_random_taps_the_main_screen_works_once_everything_is_closed(int seed)
    {
        _game.Show("City");
        _random = new Random(seed);
        for (var i = 0; i < 400; i++)
        {
            DoRandomStep();
            // One step in four has no wait, so that two actions can fall into the same frame. Of
            // the waits, a third last 0.6 seconds and the others 0.04.
            if (_random.Next(4) > 0)
                Run(_random.Next(3) == 0 ? 0.6f : 0.04f);
            // A child that is switched on but not active in the hierarchy has an inactive
            // ancestor, so its screen would count as open while nothing of it shows. Children that
            // are switched off themselves pass.
            foreach (var ui in ShownScreens)
                Check(ui.Object.Children.All(child => child.ActiveInHierarchy == child.ActiveSelf),
                    $"{ui.uiName} is open and invisible");
            // Checked after each step, so that the printed steps end near the one that caused the
            // error.
            Check(_errors.IsEmpty, string.Join('\n', _errors));
        }
        // Waiting a second per round lets timed messages end on their own, and back closes one
        // remaining window at a time. UIFlowTip is left to run out.
        for (var i = 0; i < 40; i++)
        {
            Run(1);
            if (Screens.GetCurrentUI() is { } current && !s_permanentScreens.Contains(current.uiName)
                && current is not UIFlowTip)
                PressBack();
        }
        Check(ShownScreens.All(ui => s_permanentScreens.Contains(ui.uiName)),
            "still open: " + string.Join(' ', ShownScreens.Select(ui => ui.uiName)));
        Check(Screens.IsUIActive("UIMainUI") && Screens.IsUIActive("ZhuChengUI"), "the city has lost its screens");
        Check(!Screens.alreadyShowPanel(), "a closed window still counts as open");
        Check(Screens.isInputEnabled, "the input is locked");
        Check(_errors.IsEmpty, string.Join('\n', _errors));
        Check(_unansweredNotices == 0, "a notice didn't call back exactly once");
        // Looks for an invisible leftover: a touch in the middle of LordIcon must still land on a
        // widget of UIMain.
        var portrait = Screens.FindUI("UIMainUI")!.Need("LordIcon");
        var hit = PointerEvents.Current.Pick(PixelOf(portrait), out _);
        Check(hit != null && hit.GetComponentInParent<XUI>() is UIMain, $"{hit?.Path} covers the main screen");
    }

    private void DoRandomStep()
    {
        // Of the 24 numbers, 0 to 10 start one action each, 11 to 13 press back, and 14 to 23 tap,
        // so about 42 percent of the steps are taps.
        switch (_random.Next(24))
        {
            case 0:
                RunStep("question",
                    () => Screens.ShowOKCancelMessageBox("Sure?", () => Screens.ShowMessageBox("Done"), null));
                break;
            case 1:
                RunStep("queued message", () => UIMessageBox.ShowInQueue("word_ok"));
                break;
            case 2:
                // Counted before the notice is shown, so the count is right even if the callback
                // comes at once.
                _unansweredNotices++;
                RunStep("notice", () =>
                    UICommonTip.ShowUI("word_FriendlyNotice", "service_notice_1", _ => _unansweredNotices--));
                break;
            case 3:
                RunStep("toast", () => Screens.ShowMessage("word_ok"));
                break;
            case 4:
                RunStep("gain", () => UIFlowTip.FlowGetResourceTip("W", Vector3.Zero, 5));
                break;
            case 5:
                RunStep("announcement", () => Screens.ShowHorseRaceLamp(JsonTree.Create("content", "word_ok")));
                break;
            case 6:
                RunStep("to the city", () => UIMain.ReturnToCity());
                break;
            case 7:
                RunStep("list", () => UIFlowList.FlowTipList(["a"]));
                break;
            case 8:
                RunStep("bag", () => Screens.ShowUI("PacketUI"));
                break;
            case 9:
                RunStep("close windows", Screens.ClosePanelUI);
                break;
            case 10:
                RunStep("resize",
                    () => GameHost.Current.Application.SetScreenSize(_random.Next(300, 1400), _random.Next(600, 1200)));
                break;
            case < 14:
                PressBack();
                break;
            default:
                Tap();
                break;
        }
    }

    private void PressBack()
    {
        // Never presses the back key on the main screen, because the game would ask whether to quit.
        if (Screens.GetCurrentUI() is { } current and not UIMain)
            RunStep("back from " + current.uiName, Screens.OnEscape);
    }

    private void Tap()
    {
        var pointer = PointerEvents.Current;
        // A widget qualifies if a pick at its own centre returns that same widget, which rules out
        // those covered by another screen.
        var tappable = ShownScreens.Where(ui => s_tappedScreens.Contains(ui.uiName))
            .SelectMany(ui => ui.Object.GetComponentsInChildren<TouchArea>(includeInactive: false), (_, area) =>
                area.Object)
            .Where(widget => pointer.Pick(PixelOf(widget), out _) == widget).ToList();
        // Returns before drawing a number or noting a step, so an empty screen leaves no trace in
        // the list.
        if (tappable.Count == 0)
            return;
        var target = tappable[_random.Next(tappable.Count)];
        RunStep("tap " + target.Path, () => pointer.Click(PixelOf(target)));
    }

    private static Vector2 PixelOf(SceneObject widget)
    {
        var camera = GlobalManager.uiCamera;
        // The middle lies between two opposite corners, which holds for any pivot. A widget
        // without a LayoutBox falls back to its position.
        var point =
            camera.WorldToViewport(widget.GetComponent<LayoutBox>()?.WorldCorners is { } corners
                ? (corners[0] + corners[2]) / 2
                : widget.GetPosition());
        // The viewport runs from 0 to 1 on both axes, so (0.5, 0.5) on a 640 by 1024 camera
        // becomes pixel (320, 512).
        return new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight);
    }

    private void RunStep(string name, Action step)
    {
        _steps.Add(name);
        step();
    }

    private void Run(float seconds)
    {
        _steps.Add("wait");
        // The second argument is capped at 0.1, so a wait of 0.04 passes 0.04 while 0.6 and 1 pass
        // 0.1.
        GameHost.Current.Run(seconds, Math.Min(seconds, 0.1f));
    }

    private void Check(bool condition, string fault) =>
        Assert.True(condition, $"{fault} after: {string.Join(", ", _steps.TakeLast(12))}");

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity >= LogSeverity.Error)
            _errors.Enqueue(text);
    }
}
