using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Device;
using Movra.Engine.Drawing;
using Movra.Engine.Input;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Core;
using Movra.Server;

namespace Movra.Game.Tests.Tutorial;

/// <summary>
/// Runs the client and plays like a beginner: taps where an arrow points, leaves screens without an arrow, and
/// otherwise taps the task bar. If MOVRA_PICTURES names a folder, a bot with a window saves a screenshot there before
/// each tap.
/// </summary>
internal sealed class TutorialBot : IDisposable
{
    private const float Step = 0.05f;

    /// <summary>How many moves in a row may find nothing to tap, for example during a battle.</summary>
    private const int MaxIdleMoves = 70;

    /// <summary>The buttons that continue from the title, the story, a victory, the rules and a message.</summary>
    private static readonly string[] s_continueButtons =
        ["PlatformLoginUI/enter_game", "HistoricalBackgroundUI/Next", "LevelCombatSuccessUI/OK",
            "CTOBattleTipsUI/btnOK",
            "CompensationUI/Get"];

    private readonly WindowHost? _window;
    private readonly ManualClock _clock;

    public TutorialBot(LoopbackServer server, ManualClock clock, HostOptions options, bool hasWindow)
    {
        _clock = clock;
        _window = hasWindow ? new WindowHost(new WindowOptions { IsHidden = true }, options) : null;
        Host = _window?.Game ?? new GameHost(options);
        InputState.Current.IsScripted = true;
        var files = new MemorySource();
        files.Add("server.json", server.Configuration.ToJsonString());
        AssetStore.Current.Mount(files);
        DeviceInfo.Current.HasLocalServer = true;
        GlobalManager.Launch();
    }

    public GameHost Host { get; }

    /// <summary>What the bot has done so far; taps as "SCREEN/OBJECT".</summary>
    public List<string> Taps { get; } = [];

    /// <summary>Whether the bot skips the story.</summary>
    public bool SkipsStory { get; init; }

    /// <summary>
    /// Returns whether the bot has finished on a screen. It then leaves the screen, even if an arrow points there.
    /// </summary>
    public Func<string, bool> IsDoneWith { get; init; } = _ => false;

    private static UIMgr Screens => UIMgr.instance;

    private static bool IsLoading =>
        GlobalManager.instance.currentState is not { isStartOK: true } || Screens.openingUILoadingCount > 0;

    public void Dispose() => (_window ?? (IDisposable)Host).Dispose();

    /// <summary>Plays until a condition is met; fails if the bot gets stuck.</summary>
    public void PlayUntil(Func<bool> isOver, int maxMoves = 330)
    {
        for (var (move, lastMove) = (0, 0); !isOver(); move++)
        {
            var isStuck = move >= maxMoves || move - lastMove > MaxIdleMoves;
            Assert.False(isStuck, $"stuck in {Screens.GetCurrentUI()?.uiName} after:\n{string.Join("\n", Taps)}");
            var taps = Taps.Count;
            Run(1);
            if (!isOver())
                TakeNextStep();
            lastMove = Taps.Count > taps || IsLoading ? move : lastMove;
        }
    }

    /// <summary>
    /// Runs the game for some seconds. Its time nearly stops while the client waits for the server or loads a scene.
    /// </summary>
    public void Run(float seconds)
    {
        for (var left = seconds; left > 0;)
        {
            var step = WebService.Current.IsBusy || LoadingMgr.instance.isLoading ? 0.002f : Step;
            Thread.Sleep(step < Step ? 2 : 0);
            _clock.Advance(step);
            left -= step;
            // Drawing is slow on a virtual display, so frames are drawn only before taps.
            SceneRenderer.Current.IsEnabled = false;
            Host.RunFrame(step);
        }
    }

    private static SceneObject? FindShown(string path) =>
        path.Split('/', 2) is [var screen, var name]
            && Screens.GetUI(screen)?.FindDeep(name) is { ActiveInHierarchy: true } found ? found : null;

    private void TakeNextStep()
    {
        var window = Screens.GetCurrentUI()?.uiName ?? "";
        if (window == "MessageBox")
            Tap(Screens.GetUI(window)!.GetComponentsInChildren<Button>(includeInactive: false).First(IsYes).Object);
        else if (FindShown("CommonTipUI/Close") is { } understood)
            Tap(understood);
        else if (IsLoading && FindShown(s_continueButtons[0]) is null)
            return;
        else if (SkipsStory && FindShown("HistoricalBackgroundUI/Skip") is { } skip)
            Tap(skip);
        else if ((FindShown("ScreenMaskUI/arrowPre") ?? FindShown("GuideDlgUI/content")
            ?? FindShown("GuideHeroDlgUI/ui")) is { } pointed)
            Tap(pointed);
        else if (s_continueButtons.Select(FindShown).FirstOrDefault(way => way is not null) is { } way)
            Tap(way);
        else if (IsDoneWith(window))
            Leave(window);
        else if (ArrowManager.arrowObj?.Need<ArrowGuidePre>().targetObj is { Name: XQueueCell.ActionButton } cell
            && cell.Need<Button>().Image != XQueueCell.FreeSprite)
            Wait();
        else if (ArrowManager.arrowObj is { ActiveSelf: true } arrow)
            Tap(arrow.Need("arrowPre"));
        else if (window == UICTO.Screen)
            Conquer();
        else if (TaskController.isGuiding && FindShown("CastleBuildingInfoUI/Close") is { } close)
            Tap(close);
        else if (!TaskController.isGuiding && GlobalManager.main_actor != null && window != "CombatUI")
            ContinueWithoutArrow(window);

        static bool IsYes(Button button) => button.Image is "btn_green" or "btn_orange" or "btn_lvse";
    }

    private void ContinueWithoutArrow(string window)
    {
        // Waits first, because an arrow or a reward may still appear.
        Run(2);
        if (ArrowManager.arrowObj != null || IsLoading || (Screens.GetCurrentUI()?.uiName ?? "") != window)
            return;
        if (Screens.alreadyShowPanel() || !UIMain.inCity)
        {
            Leave(window);
            return;
        }
        Tap(FindShown("UIMainUI/task")!);
    }

    /// <summary>Waits for a construction by moving the clock on, instead of using speed-ups.</summary>
    private void Wait()
    {
        _clock.Advance(300);
        ArrowManager.RemoveArrow();
    }

    private void Leave(string window)
    {
        RecordStep("leave " + window);
        Screens.OnEscape();
    }

    /// <summary>
    /// Draws the line that the conquest's arrow shows. Later lines go from the strongest own camp to the weakest other
    /// one.
    /// </summary>
    private void Conquer()
    {
        var map = CityMapMgr.Instance!;
        var first = map.guiding ? 2 : 1;
        var (from, to) = (map.builds[first], map.builds[first - 1]);
        if (FindShown(UICTO.Screen + "/arrow") is null)
        {
            Run(3);
            var own = map.builds.Where(camp => camp.CampType == EnumCTO.CampType.Blue).MaxBy(camp => camp.curNum);
            var other = map.builds.Where(camp => camp.CampType != EnumCTO.CampType.Blue).MinBy(camp => camp.curNum);
            if (map.Level == 1 || own is null || other is null || own.HasConnect(other))
                return;
            (from, to) = (own, other);
        }
        RecordStep("stroke");
        MoveTo(from);
        InputState.Current.Press(PointerButton.Primary);
        Run(0.1f);
        MoveTo(to);
        InputState.Current.Release(PointerButton.Primary);
        Run(0.1f);

        void MoveTo(BuildInfo camp)
        {
            InputState.Current.MovePointer(PixelOf(map.camera, camp.Position));
            Run(0.1f);
        }
    }

    private void Tap(SceneObject spot)
    {
        var middle = spot.Transform.TransformPoint(new Vector3(spot.Need<LayoutBox>().LocalRect.Center, 0));
        var pixel = PixelOf(GlobalManager.uiCamera, middle);
        var hit = PointerEvents.Current.Pick(pixel, out _);
        RecordStep($"{hit?.GetComponentInParent<XUI>()?.uiName}/{hit?.Name}");
        PointerEvents.Current.Click(pixel);
    }

    private Vector2 PixelOf(Camera camera, Vector3 point) =>
        camera.WorldToViewport(point).AsVector2()
            * new Vector2(Host.Application.ScreenWidth, Host.Application.ScreenHeight);

    private void RecordStep(string tap)
    {
        Taps.Add(tap);
        _window?.Step(0.001f);
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is { } folder)
            _window?.SaveScreenshot(
                Path.Combine(folder, $"guide-{Taps.Count:000}-{tap.Replace('/', '-').Replace(' ', '-')}.png"));
    }
}
