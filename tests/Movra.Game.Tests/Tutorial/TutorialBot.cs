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
    private const float FrameSeconds = 0.05f;

    /// <summary>
    /// After this many moves in a row without a tap, the bot counts as stuck. The number is high, because the bot only
    /// watches battles.
    /// </summary>
    private const int MaxIdleMoves = 70;

    /// <summary>
    /// The buttons that close the title screen, the story, a victory, the rules of the conquest game and a message.
    /// </summary>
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

    /// <summary>The bot's taps so far, as "SCREEN/OBJECT", and its other actions, such as "stroke".</summary>
    public List<string> Taps { get; } = [];

    public bool SkipsStory { get; init; }

    /// <summary>
    /// Returns whether the bot should leave the given screen, even if an arrow points at something there.
    /// </summary>
    public Func<string, bool> ShouldLeave { get; init; } = _ => false;

    private static UIMgr Screens => UIMgr.instance;

    private static bool IsLoading =>
        GlobalManager.instance.currentState is not { isStartOK: true } || Screens.openingUILoadingCount > 0;

    public void Dispose() => (_window ?? (IDisposable)Host).Dispose();

    /// <summary>Plays until a condition is met; fails if the bot gets stuck.</summary>
    public void PlayUntil(Func<bool> isOver, int maxMoves = 330)
    {
        for (var (move, lastActiveMove) = (0, 0); !isOver(); move++)
        {
            var isStuck = move >= maxMoves || move - lastActiveMove > MaxIdleMoves;
            Assert.False(isStuck, $"stuck in {Screens.GetCurrentUI()?.uiName} after:\n{string.Join("\n", Taps)}");
            var tapCount = Taps.Count;
            Run(1);
            if (!isOver())
                TakeNextStep();
            lastActiveMove = Taps.Count > tapCount || IsLoading ? move : lastActiveMove;
        }
    }

    /// <summary>
    /// Runs the game for the given number of seconds. Game time passes very slowly while the client waits for the
    /// server or loads a scene.
    /// </summary>
    public void Run(float seconds)
    {
        for (var remaining = seconds; remaining > 0;)
        {
            var frameSeconds = WebService.Current.IsBusy || LoadingMgr.instance.isLoading ? 0.002f : FrameSeconds;
            Thread.Sleep(frameSeconds < FrameSeconds ? 2 : 0);
            _clock.Advance(frameSeconds);
            remaining -= frameSeconds;
            // Skips drawing, which is slow on a virtual display. Only taps draw a frame, for the screenshot.
            SceneRenderer.Current.IsEnabled = false;
            Host.RunFrame(frameSeconds);
        }
    }

    private static SceneObject? FindVisible(string path) =>
        path.Split('/', 2) is [var screen, var name]
            && Screens.GetUI(screen)?.FindDeep(name) is { ActiveInHierarchy: true } found ? found : null;

    private void TakeNextStep()
    {
        var screen = Screens.GetCurrentUI()?.uiName ?? "";
        if (screen == "MessageBox")
            Tap(Screens.GetUI(screen)!.GetComponentsInChildren<Button>(includeInactive: false).First(IsYes).Object);
        else if (FindVisible("CommonTipUI/Close") is { } closeButton)
            Tap(closeButton);
        else if (IsLoading && FindVisible(s_continueButtons[0]) is null)
            return;
        else if (SkipsStory && FindVisible("HistoricalBackgroundUI/Skip") is { } skip)
            Tap(skip);
        else if ((FindVisible("ScreenMaskUI/arrowPre") ?? FindVisible("GuideDlgUI/content")
            ?? FindVisible("GuideHeroDlgUI/ui")) is { } target)
            Tap(target);
        else if (s_continueButtons.Select(FindVisible)
            .FirstOrDefault(button => button is not null) is { } continueButton)
            Tap(continueButton);
        else if (ShouldLeave(screen))
            Leave(screen);
        else if (ArrowManager.arrowObj?.Need<ArrowGuidePre>().targetObj is { Name: XQueueCell.ActionButton } cell
            && cell.Need<Button>().Image != XQueueCell.FreeSprite)
            SkipConstruction();
        else if (ArrowManager.arrowObj is { ActiveSelf: true } arrow)
            Tap(arrow.Need("arrowPre"));
        else if (screen == UICTO.Screen)
            DrawConquestLine();
        else if (TaskController.isGuiding && FindVisible("CastleBuildingInfoUI/Close") is { } close)
            Tap(close);
        else if (!TaskController.isGuiding && GlobalManager.main_actor != null && screen != "CombatUI")
            ContinueWithoutArrow(screen);

        static bool IsYes(Button button) => button.Image is "btn_green" or "btn_orange" or "btn_lvse";
    }

    private void ContinueWithoutArrow(string screen)
    {
        // Waits first, because an arrow or a reward may still appear.
        Run(2);
        if (ArrowManager.arrowObj != null || IsLoading || (Screens.GetCurrentUI()?.uiName ?? "") != screen)
            return;
        if (Screens.alreadyShowPanel() || !UIMain.inCity)
        {
            Leave(screen);
            return;
        }
        Tap(FindVisible("UIMainUI/task")!);
    }

    /// <summary>Advances the clock by five minutes to finish a construction, instead of using speed-ups.</summary>
    private void SkipConstruction()
    {
        _clock.Advance(300);
        ArrowManager.RemoveArrow();
    }

    private void Leave(string screen)
    {
        RecordStep("leave " + screen);
        Screens.OnEscape();
    }

    /// <summary>
    /// Draws a line between two camps. The arrow of the conquest game shows which ones. Without an arrow, the line
    /// leads from the player's strongest camp to the weakest other camp.
    /// </summary>
    private void DrawConquestLine()
    {
        var map = CityMapMgr.Instance!;
        var sourceIndex = map.guiding ? 2 : 1;
        var (from, to) = (map.builds[sourceIndex], map.builds[sourceIndex - 1]);
        if (FindVisible(UICTO.Screen + "/arrow") is null)
        {
            Run(3);
            var playerCamp =
                map.builds.Where(camp => camp.CampType == EnumCTO.CampType.Blue).MaxBy(camp => camp.curNum);
            var otherCamp = map.builds.Where(camp => camp.CampType != EnumCTO.CampType.Blue).MinBy(camp => camp.curNum);
            if (map.Level == 1 || playerCamp is null || otherCamp is null || playerCamp.HasConnect(otherCamp))
                return;
            (from, to) = (playerCamp, otherCamp);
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
            InputState.Current.MovePointer(ToPixel(map.camera, camp.Position));
            Run(0.1f);
        }
    }

    private void Tap(SceneObject target)
    {
        var middle = target.Transform.TransformPoint(new Vector3(target.Need<LayoutBox>().LocalRect.Center, 0));
        var pixel = ToPixel(GlobalManager.uiCamera, middle);
        var hit = PointerEvents.Current.Pick(pixel, out _);
        RecordStep($"{hit?.GetComponentInParent<XUI>()?.uiName}/{hit?.Name}");
        PointerEvents.Current.Click(pixel);
    }

    private Vector2 ToPixel(Camera camera, Vector3 point) =>
        camera.WorldToViewport(point).AsVector2()
            * new Vector2(Host.Application.ScreenWidth, Host.Application.ScreenHeight);

    private void RecordStep(string step)
    {
        Taps.Add(step);
        _window?.RunFrame(0.001f);
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is { } folder)
            _window?.SaveScreenshot(
                Path.Combine(folder, $"guide-{Taps.Count:000}-{step.Replace('/', '-').Replace(' ', '-')}.png"));
    }
}
