using Movra.Engine;
using Movra.Engine.Widgets;
using Movra.Game;

namespace Movra.Shot;

public sealed partial class SampleGame
{
    private SceneObject? _gallerySheet;

    /// <summary>The names of all screens that have a template, and of all sheets of the widget gallery.</summary>
    public IEnumerable<string> Screens =>
        Directory.EnumerateFiles(Path.Combine(_host.Options.ContentFolder, "UI"), "*.xml")
            .Select(file => Path.GetFileNameWithoutExtension(file))
            .Where(UIRegistry.IsScreen)
            .Order(StringComparer.Ordinal)
            .Concat(WidgetGallery.Names);

    /// <summary>
    /// Opens a screen, enters a state of the game or shows a sheet of the widget gallery, and returns what is wrong
    /// with it.
    /// </summary>
    /// <param name="arguments">Replaces the arguments of the screen's sample.</param>
    public IReadOnlyList<string> Show(string name, string? arguments = null)
    {
        var sample = _samples.Load(name);
        var isScreen = UIRegistry.IsScreen(name);
        UIMgr.instance.ResetAllUI();
        EngineObject.Destroy(_gallerySheet);
        ResourceManager.serverConfig = _config.Clone();
        SignIn(sample);
        if (WidgetGallery.Names.Contains(name))
            return ShowGallerySheet(name);
        ShowBackground(sample, isScreen);
        CreatePictures(sample);

        WaitForServer();
        ResourceManager.serverConfig.Merge(sample.Config);
        using var check = new ScreenCheck();
        var parameters = JsonTree.Parse(arguments ?? sample.Args?.ToJsonString() ?? "{}") ?? new JsonTree();
        sample.AddWidgets(parameters);
        var screen = !isScreen
            ? null
            : sample.Slot is { } slot ? TapSlot(slot, name) : UIMgr.instance.ShowUI(sample.Opener ?? name, parameters);
        if (!isScreen && !EnterState(name, parameters))
            return ["there is no such screen or state"];
        ApplySample(sample, screen);
        if (sample.Opener != null && sample.Clicks.Any(static path => path.Contains(':')))
        {
            WaitForScreen(name);
            Run(sample.Wait);
        }
        return [.. check.Finish(sample.Opener == null ? screen : UIMgr.instance.GetUI(name))
            .Except(sample.IgnoredErrors)];
    }

    /// <summary>Closes all screens and signs out, and returns the errors that this causes.</summary>
    public IReadOnlyList<string> SignOut()
    {
        using var check = new ScreenCheck();
        UIMgr.instance.ResetAllUI();
        GlobalManager.requestMgr.EndSession();
        EngineObject.Destroy(GlobalManager.main_actor);
        GlobalManager.main_actor = null;
        Run(FrameSeconds);
        return check.Finish(null);
    }

    /// <summary>
    /// Opens a screen with the arguments of its sample, for the current player and over the screens that are already
    /// open. Returns null if the screen can't be opened there or has closed itself.
    /// </summary>
    public SceneObject? Open(string name)
    {
        var sample = _samples.Load(name);
        if (sample.IsOverTitle || sample.IsOverConquest || sample.IsOverBattle || sample.Slot != null)
            return null;
        var arguments = JsonTree.Parse(sample.Args?.ToJsonString()) ?? new JsonTree();
        try
        {
            sample.AddWidgets(arguments);
        }
        catch (InvalidDataException)
        {
            return null;
        }
        var opened = UIMgr.instance.ShowUI(sample.Opener ?? name, arguments);
        WaitUntilIdle();
        if (sample.Opener != null)
        {
            foreach (var path in sample.Clicks)
            {
                var widget = path.Split(':') is [var other, var inner]
                    ? UIMgr.instance.GetUI(other)?.FindDeep(inner)
                    : opened?.FindDeep(path);
                if (widget == null)
                    break;
                PointerEvents.Current.ClickOn(widget);
                WaitUntilIdle();
            }
        }
        return UIMgr.instance.GetUI(name);

        void WaitUntilIdle()
        {
            Run(3 * FrameSeconds);
            WaitForServer();
            Run(3 * FrameSeconds);
        }
    }

    /// <summary>
    /// Closes a screen and opens it again with the same arguments. It must be the screen that was shown last.
    /// Returns null if the screen has closed itself.
    /// </summary>
    public SceneObject? Reopen(string name)
    {
        var sample = _samples.Load(name);
        var opener = sample.Opener ?? name;
        var arguments = UIMgr.instance.FindUI(opener)?.Need<XUI>().viewData;
        foreach (var open in (string[])[name, opener])
        {
            if (UIMgr.instance.FindUI(open) is not { } openScreen)
                continue;
            UIMgr.instance.CloseUI(open);
            UIMgr.instance.DestoryUI(openScreen.Need<XUI>());
        }
        Run(FrameSeconds);
        ApplySample(sample, sample.Slot is { } slot ? TapSlot(slot, name) : UIMgr.instance.ShowUI(opener, arguments));
        return UIMgr.instance.GetUI(name);
    }

    /// <summary>Adds a screen to the queue of popups, with the arguments of its sample.</summary>
    public void AddToPopupQueue(string name) =>
        UIShowQueueMgr.instance.ShowUI(name, JsonTree.Parse(_samples.Load(name).Args?.ToJsonString()));

    private SceneObject? TapSlot(string slot, string screen)
    {
        _host.Scenes.Find("City/building/" + slot)!.Need<SceneItem>().OnClick();
        WaitUntil(() => UIMgr.instance.IsUIActive(screen));
        return UIMgr.instance.GetUI(screen);
    }

    private void CreatePictures(Sample sample)
    {
        var folder = Directory.CreateDirectory(Path.Combine(_host.Options.DataFolder, "Pictures")).FullName;
        Environment.SetEnvironmentVariable("XDG_PICTURES_DIR", folder);
        foreach (var name in sample.Pictures)
            if (name.EndsWith('/'))
                Directory.CreateDirectory(Path.Combine(folder, name));
            else
                File.WriteAllBytes(Path.Combine(folder, name), []);
    }

    private void ShowBackground(Sample sample, bool isScreen)
    {
        if (sample.IsOverTitle)
            ShowTitle();
        else if (isScreen)
            EnterState("City", new JsonTree());
        if (sample.IsOverConquest && EnterState("CTO", new JsonTree()))
            WaitUntil(static () => CityMapMgr.Instance?.State == CityMapMgr.STATE.Playing);
        if (sample.IsOverBattle)
        {
            GlobalManager.main_actor!.GetSkillController().OnStartCombat(["H1", "H21", "H2", "H4"], ["H3", "H5", "H6"]);
            WaitUntil(static () => GlobalManager.instance.currentState is SkillBattleState { isStartOK: true }
                && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        }
        if (sample.IsOverScene)
        {
            UIEmpty.Show();
            Run(3 * FrameSeconds);
            UIEmpty.Close();
        }
    }

    /// <summary>Does what the sample specifies between opening the screen and taking the screenshot.</summary>
    private void ApplySample(Sample sample, SceneObject? screen)
    {
        Run(3 * FrameSeconds);
        // Sends a request to the server, which replies in order. Once its reply has arrived, no earlier reply can
        // overwrite the sample's data.
        if (sample.HasReplies && GlobalManager.main_actor?.GetComponent<ZubSocketController>() is { isConnected: true })
        {
            WaitForServer();
            GlobalManager.main_actor.GetWorldController().ReqMarchQueueData();
        }
        if (!sample.IsShortLived)
            WaitForServer();
        if (sample.AwaitedButton is { } button)
            WaitUntil(() => screen!.GetWidget<Button>(button).Enabled);
        if (screen != null)
            sample.ApplyServerData(screen);
        Run(sample.Wait);
        foreach (var path in sample.Clicks)
        {
            var widget = path.Split(':') is [var other, var inner]
                ? WaitForScreen(other).FindDeep(inner)
                : screen?.FindDeep(path);
            PointerEvents.Current.ClickOn(
                widget ?? throw new InvalidDataException($"the sample clicks the widget {path}, which doesn't exist"));
            Run(sample.Wait);
        }
    }

    private SceneObject WaitForScreen(string screen)
    {
        WaitUntil(() => UIMgr.instance.IsUIActive(screen));
        Run(3 * FrameSeconds);
        return UIMgr.instance.GetUI(screen)!;
    }

    private IReadOnlyList<string> ShowGallerySheet(string name)
    {
        using var check = new ScreenCheck();
        _gallerySheet = WidgetGallery.Open(name);
        Run(FrameSeconds);
        WidgetGallery.Fill(name, _gallerySheet);
        Run(1);
        return check.Finish(_gallerySheet);
    }

    private void ShowTitle()
    {
        _host.Scenes.LoadNow(Scenes.Empty);
        TitleScenery.Show();
        Run(FrameSeconds);
    }

    private bool EnterState(string state, JsonTree arguments)
    {
        RunToEnd<object>(GlobalManager.instance.StartBattleAsync(state, arguments));
        WaitUntil(static () => !GlobalManager.requestMgr.isBusy
            && !UIMgr.instance.IsUIActive("SceneLoadingUI") && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        return GlobalManager.instance.currentState?.name == state;
    }
}
