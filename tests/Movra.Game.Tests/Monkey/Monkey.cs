using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Monkey;

/// <summary>Plays the game with random input, and prefers the objects that it has tapped least often.</summary>
internal sealed class Monkey(MonkeyGame game, Random random)
{
    private static readonly string[] s_testInputs = ["", "7", "0", "-3", "99999999999", "Wulf", "[b]{0}[-]", "a.b/c",
        new('w', 300), "狼"];

    /// <summary>Names of the child objects that highlight a selected button or list entry.</summary>
    private static readonly string[] s_selectionMarks = ["Select", "Selected", "selected", "selectedbg", "selectedBg",
        "chosen", "check", "effect"];

    /// <summary>
    /// Parts of the paths of objects that needn't react visibly to a tap, such as backgrounds and hidden test buttons.
    /// </summary>
    private static readonly string[] s_pathsWithoutVisibleEffect =
    [
        "/gotoTest", "/btnAd", "/Server_time", "/Packet/clip/", "/BuildQueueList/", "/Voice_InputUrl", "/NumInputUI/",
        "/btn_recommend",
        "/" + XScreenModalShade.screenModalShadeName,
    ];

    private readonly Dictionary<string, int> _tapCounts = [];

    private ScreenSnapshot? _screenBeforeTap;
    private HashSet<object> _animatedObjects = [];
    private SceneObject? _tappedButton;
    private int _shownCountBeforeTap;

    /// <summary>The names of the screens tapped so far.</summary>
    public SortedSet<string> TappedScreens { get; } = [];

    private static PointerEvents Pointer => PointerEvents.Current;

    private static ZubUnionController Union => GlobalManager.main_actor!.GetUnionController();

    private static bool IsQuitDialogOpen => UIMgr.instance.GetUI("MessageBox") is { } box
        && box.GetComponentsInChildren<Label>(includeInactive: false)
            .Exists(label => label.Text == Localization.Get("s_prompt_quit"));

    /// <summary>Performs one random action and returns its description.</summary>
    public string PerformRandomAction()
    {
        if (IsQuitDialogOpen)
            return GoBack();
        if (Pointer.Focused?.GetComponent<TextInput>() is { } input)
            return TypeInto(input);
        if (GlobalManager.instance.currentState is CtoCityState { isStartOK: true } && !Union.isJoinUnion
            && random.Next(100) == 0)
            return FoundOrJoinAlliance();
        if (CityMapMgr.Instance is { State: CityMapMgr.STATE.Playing } map && random.Next(4) == 0)
            return DrawLine(map);
        return random.Next(100) switch
        {
            < 7 => GoBack(),
            < 15 => TapRandomPosition(),
            < 19 => Drag(),
            < 21 => TurnWheel(),
            // Buildings and map cells aren't widgets, so only a tap at a random position can hit them.
            < 55 when !UIMgr.instance.alreadyShowPanel() => TapRandomPosition(),
            _ => Tap(),
        };
    }

    /// <summary>Taps the first reachable object that the filter accepts; returns false if there is none.</summary>
    public static bool Tap(Func<SceneObject, bool> isWanted) => FindTouchableObjects().Where(isWanted).Any(TryTap);

    /// <summary>
    /// Returns an object's path without digits, so that all rows of a list count as one object. Otherwise a long list
    /// would get most of the taps.
    /// </summary>
    public static string GetPathWithoutDigits(SceneObject o) =>
        string.Concat(o.Path.Where(letter => !char.IsAsciiDigit(letter)));

    /// <summary>
    /// Whether a tap at the object's centre hits the object. This isn't so if the object is off the screen or covered.
    /// </summary>
    public static bool IsReachable(SceneObject target) =>
        target.GetComponent<TouchArea>() != null && PixelOf(target) is { X: >= 0, Y: >= 0 } pixel
            && pixel.X < GameHost.Current.Application.ScreenWidth
        && pixel.Y < GameHost.Current.Application.ScreenHeight && Pointer.Pick(pixel, out _) == target;

    public static Vector2 PixelOf(SceneObject o)
    {
        var camera = PointerEvents.CameraOf(o) ?? GlobalManager.uiCamera;
        var point = camera.WorldToViewport(o.Transform.TransformPoint(new Vector3(o.Need<TouchArea>().AreaCenter, 0)));
        return new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight);
    }

    /// <summary>
    /// Founds or joins an alliance without using the screens, because random taps would hardly ever fill in the form or
    /// find an open alliance in the list.
    /// </summary>
    private string FoundOrJoinAlliance()
    {
        if (random.Next(2) == 0)
        {
            Union.CreateUnion($"Wulfings {random.Next(1000)}", $"W{random.Next(100, 1000)}", "1", "en", "BAN1",
                ShowAllianceScreen);
            return "found an alliance";
        }
        Union.GetJoinUnionListInfo(1, 2, reply =>
        {
            var open = reply.GetSubJsonTreeList("rank").Where(union => union.GetString("wait") != "1").ToList();
            if (open.Count > 0)
                Union.JoinUnion(open[random.Next(open.Count)].GetString("gid"), ShowAllianceScreen);
        });
        return "join an alliance";

        static void ShowAllianceScreen(JsonTree reply) => UIStrongestUnion.Show();
    }

    private string Tap()
    {
        var target =
            FindTouchableObjects()
                .OrderBy(o => _tapCounts.GetValueOrDefault(GetPathWithoutDigits(o)) + 2 * random.NextDouble())
            .FirstOrDefault(IsReachable);
        if (target == null)
            return TapRandomPosition();
        _tapCounts[GetPathWithoutDigits(target)] = _tapCounts.GetValueOrDefault(GetPathWithoutDigits(target)) + 1;
        if (target.GetComponentInParent<XUI>() is { } screen)
            TappedScreens.Add(screen.uiName);
        var path = target.Path;
        if (ShouldHaveEffect(target))
            TapAndWatch(target);
        else
            TryTap(target);
        return "tap " + path;
    }

    /// <summary>
    /// Taps the last button again if its first tap had no visible effect. Returns the button's path if the second tap
    /// has none either, otherwise null.
    /// </summary>
    public string? FindDeadButton()
    {
        if (!WaitForNoEffect() || _tappedButton is not { IsBeingDestroyed: false } button || !IsReachable(button))
            return null;
        TapAndWatch(button);
        return WaitForNoEffect() ? button.Path : null;
    }

    private bool WaitForNoEffect()
    {
        if (_screenBeforeTap is not { } screenBefore)
            return false;
        _screenBeforeTap = null;
        for (var i = 0; i < 8 && !HasEffect(screenBefore); i++)
            game.Run(0.3f);
        return !HasEffect(screenBefore);
    }

    private bool HasEffect(ScreenSnapshot screenBefore) =>
        game.ShownCount > _shownCountBeforeTap || ChangesSince(screenBefore).Any();

    private IEnumerable<object> ChangesSince(ScreenSnapshot screenBefore)
    {
        var now = ScreenSnapshot.Now;
        return now.ChangesSince(screenBefore).Except(_animatedObjects).Concat(now.AddedOrRemovedSince(screenBefore));
    }

    /// <summary>
    /// Taps a button and remembers what the screen looked like before. The button stays pressed for a moment, because
    /// some hints are only visible while a button is pressed.
    /// </summary>
    private void TapAndWatch(SceneObject button)
    {
        var pixel = PixelOf(button);
        var earlierScreen = ScreenSnapshot.Now;
        game.Run(0.2f);
        var screenBefore = ScreenSnapshot.Now;
        _animatedObjects = screenBefore.ChangesSince(earlierScreen);
        _shownCountBeforeTap = game.ShownCount;
        (_screenBeforeTap, _tappedButton) = (IsReachable(button) ? screenBefore : null, button);
        Pointer.Move(pixel);
        Pointer.Press();
        game.Run(0.1f);
        if (button.IsBeingDestroyed
            || ChangesSince(screenBefore).Any(o => o is SceneObject changed && !IsPartOf(changed, button)))
            _screenBeforeTap = null;
        Pointer.Release();
    }

    private static bool IsPartOf(SceneObject o, SceneObject ancestor) =>
        o == ancestor || (o.Parent is { } parent && IsPartOf(parent, ancestor));

    /// <summary>
    /// Whether a tap on the object should have a visible effect. This isn't expected of an object that looks disabled
    /// or selected, for example.
    /// </summary>
    private static bool ShouldHaveEffect(SceneObject o)
    {
        if (GlobalManager.main_actor?.GetComponent<ZubShopController>() is { } shop
            && TimeMgr.instance.GetTimeStamp() - shop.purchase_time < 4)
            return false;
        var (button, listener) = (o.GetComponent<Button>(), o.GetComponent<EventListener>());
        return (listener is { Click: not null } || button is { Handlers.Count: > 0 } or { Call.Length: > 0 })
            && button is not { State: ButtonState.Pressed } and not { Enabled: false, DisabledImage.Length: > 0 }
            && !Array.Exists(s_selectionMarks,
                mark => (o.FindSubObject(mark) ?? o.Parent?.FindSubObject(mark)) is { ActiveSelf: true })
            && !Array.Exists(s_pathsWithoutVisibleEffect, o.Path.Contains)
            && !WorldController.isUnionBuildingWantBuild()
            && !o.GetComponentsInChildren<Widget>(includeInactive: false).Exists(widget => widget.Grey);
    }

    private string TapRandomPosition()
    {
        var pixel = GetRandomPixel();
        var description = $"tap {pixel} on {Pointer.Pick(pixel, out _)?.Path}";
        Pointer.Click(pixel);
        return description;
    }

    private string Drag()
    {
        var (from, to) = (GetRandomPixel(), GetRandomPixel());
        Pointer.Move(from);
        Pointer.Press();
        for (var i = 1; i <= 3; i++)
        {
            Pointer.Move(Vector2.Lerp(from, to, i / 3f));
            game.Run(0.1f);
        }
        Pointer.Release();
        return $"drag from {from} to {to}";
    }

    /// <summary>
    /// Draws a line between two camps of the conquest game, or a stroke that cuts such lines. Random drags would hardly
    /// ever connect two camps, and without cuts a game may never end.
    /// </summary>
    private string DrawLine(CityMapMgr map)
    {
        if (random.Next(3) == 0)
            return "cut " + DrawStroke(GetRandomPixel(), GetRandomPixel());
        var camps = map.builds;
        var from = camps.FindAll(camp => camp.CampType == EnumCTO.CampType.Blue) is { Count: > 0 } playerCamps
            ? playerCamps[random.Next(playerCamps.Count)]
            : camps[0];
        var to = camps[random.Next(camps.Count)];
        return $"line from camp {from.id} to {to.id} " + DrawStroke(PixelOfCamp(from), PixelOfCamp(to));

        Vector2 PixelOfCamp(BuildInfo camp)
        {
            var (viewportPoint, application) =
                (map.camera.WorldToViewport(camp.Position), GameHost.Current.Application);
            return new Vector2(viewportPoint.X * application.ScreenWidth, viewportPoint.Y * application.ScreenHeight);
        }
    }

    private string DrawStroke(Vector2 from, Vector2 to)
    {
        var input = InputState.Current;
        PointAt(from);
        input.Press(PointerButton.Primary);
        game.Run(0.1f);
        PointAt(to);
        input.Release(PointerButton.Primary);
        game.Run(0.1f);
        return $"from {from} to {to}";

        void PointAt(Vector2 pixel)
        {
            input.MovePointer(pixel);
            game.Run(0.1f);
        }
    }

    private string TurnWheel()
    {
        Pointer.Move(GetRandomPixel());
        Pointer.Scroll(new Vector2(0, random.Next(-3, 4)));
        return "wheel";
    }

    private string TypeInto(TextInput input)
    {
        var (text, path) = (s_testInputs[random.Next(s_testInputs.Length)], input.Object.Path);
        input.SelectAll();
        input.Insert(text);
        Pointer.Focused = null;
        return $"type {text[..Math.Min(12, text.Length)]} into {path}";
    }

    private static string GoBack()
    {
        var description = "back from " + UIMgr.instance.GetCurrentUI()?.uiName;
        UIMgr.instance.OnEscape();
        return description;
    }

    private Vector2 GetRandomPixel() =>
        new(random.Next(GameHost.Current.Application.ScreenWidth),
            random.Next(GameHost.Current.Application.ScreenHeight));

    private static IEnumerable<SceneObject> FindTouchableObjects() =>
        UIMgr.desktopRoot.GetComponentsInChildren<TouchArea>(includeInactive: false).Select(area => area.Object);

    private static bool TryTap(SceneObject target)
    {
        if (!IsReachable(target))
            return false;
        Pointer.Click(PixelOf(target));
        return true;
    }
}
