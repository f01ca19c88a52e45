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
/// One run of the client, played by somebody who knows nothing: he taps where he is pointed, leaves a window in which
/// nothing points, and else taps the task bar. With MOVRA_PICTURES naming a folder, a picture is left there before each
/// tap in a window.
/// </summary>
internal sealed class TutorialBot : IDisposable
{
    private const float Step = 0.05f;

    /// <summary>How often he looks without finding anything to do, as in a battle.</summary>
    private const int Patience = 70;

    /// <summary>The only ways on that the title, the story, victories, the rules and messages offer.</summary>
    private static readonly string[] s_waysOn =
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

    /// <summary>What he has tapped, by screen and name.</summary>
    public List<string> Taps { get; } = [];

    /// <summary>Answers the story with "Skip".</summary>
    public bool IsImpatient { get; init; }

    /// <summary>Screens in which he has done what he came for.</summary>
    public Func<string, bool> IsDoneWith { get; init; } = _ => false;

    private static UIMgr Screens => UIMgr.instance;

    private static bool IsLoading =>
        GlobalManager.instance.currentState is not { isStartOK: true } || Screens.openingUILoadingCount > 0;

    public void Dispose() => (_window ?? (IDisposable)Host).Dispose();

    /// <summary>Plays until something has come about.</summary>
    public void PlayUntil(Func<bool> isOver, int mostMoves = 330)
    {
        for (var (move, lastMove) = (0, 0); !isOver(); move++)
        {
            var isStuck = move >= mostMoves || move - lastMove > Patience;
            Assert.False(isStuck, $"stuck in {Screens.GetCurrentUI()?.uiName} after:\n{string.Join("\n", Taps)}");
            var taps = Taps.Count;
            Look(1);
            if (!isOver())
                Move();
            lastMove = Taps.Count > taps || IsLoading ? move : lastMove;
        }
    }

    /// <summary>
    /// Lets the game's time pass, which stands nearly still while the server is awaited or a scene is read.
    /// </summary>
    public void Look(float seconds)
    {
        for (var left = seconds; left > 0;)
        {
            var step = WebService.Current.IsBusy || LoadingMgr.instance.isLoading ? 0.002f : Step;
            Thread.Sleep(step < Step ? 2 : 0);
            _clock.Advance(step);
            left -= step;
            // Drawing is slow on a virtual display, so only what he taps is drawn.
            SceneRenderer.Current.IsOn = false;
            Host.RunFrame(step);
        }
    }

    private static SceneObject? Shown(string path) =>
        path.Split('/', 2) is [var screen, var name]
            && Screens.GetUI(screen)?.FindDeep(name) is { ActiveInHierarchy: true } found ? found : null;

    private void Move()
    {
        var window = Screens.GetCurrentUI()?.uiName ?? "";
        if (window == "MessageBox")
            Tap(Screens.GetUI(window)!.GetComponentsInChildren<Button>(includeInactive: false).First(IsYes).Object);
        else if (Shown("CommonTipUI/Close") is { } understood)
            Tap(understood);
        else if (IsLoading && Shown(s_waysOn[0]) is null)
            return;
        else if (IsImpatient && Shown("HistoricalBackgroundUI/Skip") is { } skip)
            Tap(skip);
        else if ((Shown("ScreenMaskUI/arrowPre") ?? Shown("GuideDlgUI/content")
            ?? Shown("GuideHeroDlgUI/ui")) is { } pointed)
            Tap(pointed);
        else if (s_waysOn.Select(Shown).FirstOrDefault(way => way is not null) is { } way)
            Tap(way);
        else if (IsDoneWith(window))
            Leave(window);
        else if (ArrowManager.arrowObj?.Need<ArrowGuidePre>().targetObj is { Name: XQueueCell.ActionButton } cell
            && cell.Need<Button>().Image != XQueueCell.Free)
            Wait();
        else if (ArrowManager.arrowObj is { ActiveSelf: true } arrow)
            Tap(arrow.Need("arrowPre"));
        else if (window == UICTO.Screen)
            Conquer();
        else if (TaskController.isGuiding && Shown("CastleBuildingInfoUI/Close") is { } close)
            Tap(close);
        else if (!TaskController.isGuiding && GlobalManager.main_actor != null && window != "CombatUI")
            GoOnAlone(window);

        static bool IsYes(Button button) => button.Image is "btn_green" or "btn_orange" or "btn_lvse";
    }

    private void GoOnAlone(string window)
    {
        // An arrow or a reward may still be on its way.
        Look(2);
        if (ArrowManager.arrowObj != null || IsLoading || (Screens.GetCurrentUI()?.uiName ?? "") != window)
            return;
        if (Screens.alreadyShowPanel() || !UIMain.inCity)
        {
            Leave(window);
            return;
        }
        Tap(Shown("UIMainUI/task")!);
    }

    /// <summary>He saves his speed-ups.</summary>
    private void Wait()
    {
        _clock.Advance(300);
        ArrowManager.RemoveArrow();
    }

    private void Leave(string window)
    {
        Picture("leave " + window);
        Screens.OnEscape();
    }

    /// <summary>
    /// Draws the line that the conquest's arrow shows, and later one from his strongest camp to the weakest other.
    /// </summary>
    private void Conquer()
    {
        var map = CityMapMgr.Instance!;
        var first = map.guiding ? 2 : 1;
        var (from, to) = (map.builds[first], map.builds[first - 1]);
        if (Shown(UICTO.Screen + "/arrow") is null)
        {
            Look(3);
            var own = map.builds.Where(camp => camp.CampType == EnumCTO.CampType.Blue).MaxBy(camp => camp.curNum);
            var other = map.builds.Where(camp => camp.CampType != EnumCTO.CampType.Blue).MinBy(camp => camp.curNum);
            if (map.Level == 1 || own is null || other is null || own.HasConnect(other))
                return;
            (from, to) = (own, other);
        }
        Picture("stroke");
        MoveTo(from);
        InputState.Current.Press(PointerButton.Primary);
        Look(0.1f);
        MoveTo(to);
        InputState.Current.Release(PointerButton.Primary);
        Look(0.1f);

        void MoveTo(BuildInfo camp)
        {
            InputState.Current.MovePointer(PixelOf(map.camera, camp.Position));
            Look(0.1f);
        }
    }

    private void Tap(SceneObject spot)
    {
        var middle = spot.Transform.TransformPoint(new Vector3(spot.Need<LayoutBox>().LocalRect.Center, 0));
        var pixel = PixelOf(GlobalManager.uiCamera, middle);
        var hit = PointerEvents.Current.Pick(pixel, out _);
        Picture($"{hit?.GetComponentInParent<XUI>()?.uiName}/{hit?.Name}");
        PointerEvents.Current.Click(pixel);
    }

    private Vector2 PixelOf(Camera camera, Vector3 point) =>
        camera.WorldToViewport(point).AsVector2()
            * new Vector2(Host.Application.ScreenWidth, Host.Application.ScreenHeight);

    private void Picture(string tap)
    {
        Taps.Add(tap);
        _window?.Step(0.001f);
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") is { } folder)
            _window?.SaveScreenshot(
                Path.Combine(folder, $"guide-{Taps.Count:000}-{tap.Replace('/', '-').Replace(' ', '-')}.png"));
    }
}
