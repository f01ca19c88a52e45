using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// A player without a plan: he taps what the pointer can reach, and likes best what he has tapped least.
/// </summary>
internal sealed class Monkey(MonkeyGame game, Random random)
{
    private static readonly string[] s_typed = ["", "7", "0", "-3", "99999999999", "Wulf", "[b]{0}[-]", "a.b/c",
        new('w', 300), "狼"];

    /// <summary>What shows that something is chosen already.</summary>
    private static readonly string[] s_marksOfChoice = ["Select", "Selected", "selected", "selectedbg", "selectedBg",
        "chosen", "check", "effect"];

    /// <summary>
    /// Doors for testers, ground that only closes a hint or nothing at all, what answers by ear, and the star that
    /// shines where there is nothing left to recommend.
    /// </summary>
    private static readonly string[] s_quiet =
    [
        "/gotoTest", "/btnAd", "/Server_time", "/Packet/clip/", "/BuildQueueList/", "/Voice_InputUrl", "/NumInputUI/",
        "/btn_recommend",
        "/" + XScreenModalShade.screenModalShadeName,
    ];

    private readonly Dictionary<string, int> _taps = [];

    private ScreenSnapshot? _before;
    private HashSet<object> _restless = [];
    private SceneObject? _watched;
    private int _shown;

    /// <summary>The screens on which he has tapped.</summary>
    public SortedSet<string> Seen { get; } = [];

    private static PointerEvents Pointer => PointerEvents.Current;

    private static ZubUnionController Union => GlobalManager.main_actor!.GetUnionController();

    private static bool IsAskedToQuit => UIMgr.instance.GetUI("MessageBox") is { } box
        && box.GetComponentsInChildren<Label>(includeInactive: false)
            .Exists(label => label.Text == Localization.Get("s_prompt_quit"));

    /// <summary>Does one thing and tells what it was.</summary>
    public string Step()
    {
        if (IsAskedToQuit)
            return Back();
        if (Pointer.Focused?.GetComponent<TextInput>() is { } input)
            return Type(input);
        if (GlobalManager.instance.currentState is CtoCityState { isStartOK: true } && !Union.isJoinUnion
            && random.Next(100) == 0)
            return GetAlliance();
        if (CityMapMgr.Instance is { State: CityMapMgr.STATE.Playing } map && random.Next(4) == 0)
            return DrawLine(map);
        return random.Next(100) switch
        {
            < 7 => Back(),
            < 15 => TapAnywhere(),
            < 19 => Drag(),
            < 21 => TurnWheel(),
            // Buildings and the map's cells are no widgets.
            < 55 when !UIMgr.instance.alreadyShowPanel() => TapAnywhere(),
            _ => Tap(),
        };
    }

    /// <summary>Taps the first thing that can be reached and is wanted; false if there is none.</summary>
    public static bool Tap(Func<SceneObject, bool> isWanted) => Touchable().Where(isWanted).Any(TryTap);

    /// <summary>The rows of a list count as one, or he would never get out of a long one.</summary>
    public static string KindOf(SceneObject o) => string.Concat(o.Path.Where(letter => !char.IsAsciiDigit(letter)));

    /// <summary>What flies off, as rewards do, can't be touched any more.</summary>
    public static bool IsReached(SceneObject target) =>
        target.GetComponent<TouchArea>() != null && PixelOf(target) is { X: >= 0, Y: >= 0 } pixel
            && pixel.X < GameHost.Current.Application.ScreenWidth
        && pixel.Y < GameHost.Current.Application.ScreenHeight && Pointer.Pick(pixel, out _) == target;

    public static Vector2 PixelOf(SceneObject o)
    {
        var camera = PointerEvents.CameraOf(o) ?? GlobalManager.uiCamera;
        var point = camera.WorldToViewport(o.Transform.TransformPoint(new Vector3(o.Need<TouchArea>().AreaCenter, 0)));
        return new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight);
    }

    /// <summary>Chance alone would neither fill in the form nor lead him through the list.</summary>
    private string GetAlliance()
    {
        if (random.Next(2) == 0)
        {
            Union.CreateUnion($"Wulfings {random.Next(1000)}", $"W{random.Next(100, 1000)}", "1", "en", "BAN1", Show);
            return "found an alliance";
        }
        Union.GetJoinUnionListInfo(1, 2, reply =>
        {
            var open = reply.GetSubJsonTreeList("rank").Where(union => union.GetString("wait") != "1").ToList();
            if (open.Count > 0)
                Union.JoinUnion(open[random.Next(open.Count)].GetString("gid"), Show);
        });
        return "join an alliance";

        static void Show(JsonTree reply) => UIStrongestUnion.Show();
    }

    private string Tap()
    {
        var target = Touchable().OrderBy(o => _taps.GetValueOrDefault(KindOf(o)) + 2 * random.NextDouble())
            .FirstOrDefault(IsReached);
        if (target == null)
            return TapAnywhere();
        _taps[KindOf(target)] = _taps.GetValueOrDefault(KindOf(target)) + 1;
        if (target.GetComponentInParent<XUI>() is { } screen)
            Seen.Add(screen.uiName);
        var path = target.Path;
        if (PromisesSomething(target))
            Watch(target);
        else
            TryTap(target);
        return "tap " + path;
    }

    /// <summary>
    /// The button of the last step if its tap changed nothing that can be seen. A second one excludes chance.
    /// </summary>
    public string? FindDeadButton()
    {
        if (!WasInVain() || _watched is not { IsDying: false } button || !IsReached(button))
            return null;
        Watch(button);
        return WasInVain() ? button.Path : null;
    }

    private bool WasInVain()
    {
        if (_before is not { } before)
            return false;
        _before = null;
        for (var i = 0; i < 8 && !HasEffect(before); i++)
            game.Run(0.3f);
        return !HasEffect(before);
    }

    private bool HasEffect(ScreenSnapshot before) => game.Shown > _shown || ChangesSince(before).Any();

    private IEnumerable<object> ChangesSince(ScreenSnapshot before)
    {
        var now = ScreenSnapshot.Now;
        return now.ChangesSince(before).Except(_restless).Concat(now.NewsSince(before));
    }

    /// <summary>Taps as slowly as a hand does, for there are hints that show only while they are held.</summary>
    private void Watch(SceneObject button)
    {
        var pixel = PixelOf(button);
        var former = ScreenSnapshot.Now;
        game.Run(0.2f);
        var before = ScreenSnapshot.Now;
        _restless = before.ChangesSince(former);
        _shown = game.Shown;
        (_before, _watched) = (IsReached(button) ? before : null, button);
        Pointer.Move(pixel);
        Pointer.Press();
        game.Run(0.1f);
        if (button.IsDying || ChangesSince(before).Any(o => o is SceneObject seen && !IsPartOf(seen, button)))
            _before = null;
        Pointer.Release();
    }

    private static bool IsPartOf(SceneObject o, SceneObject whole) =>
        o == whole || (o.Parent is { } parent && IsPartOf(parent, whole));

    /// <summary>What looks grey or chosen promises nothing, nor does a price right after a purchase.</summary>
    private static bool PromisesSomething(SceneObject o)
    {
        if (GlobalManager.main_actor?.GetComponent<ZubShopController>() is { } shop
            && TimeMgr.instance.GetTimeStamp() - shop.purchase_time < 4)
            return false;
        var (button, listener) = (o.GetComponent<Button>(), o.GetComponent<EventListener>());
        return (listener is { Click: not null } || button is { Handlers.Count: > 0 } or { Call.Length: > 0 })
            && button is not { State: ButtonState.Pressed } and not { Enabled: false, DisabledImage.Length: > 0 }
            && !Array.Exists(s_marksOfChoice,
                mark => (o.FindSubObject(mark) ?? o.Parent?.FindSubObject(mark)) is { ActiveSelf: true })
            && !Array.Exists(s_quiet, o.Path.Contains) && !WorldController.isUnionBuildingWantBuild()
            && !o.GetComponentsInChildren<Widget>(includeInactive: false).Exists(widget => widget.Grey);
    }

    private string TapAnywhere()
    {
        var pixel = AnyPixel();
        var what = $"tap {pixel} on {Pointer.Pick(pixel, out _)?.Path}";
        Pointer.Click(pixel);
        return what;
    }

    private string Drag()
    {
        var (from, to) = (AnyPixel(), AnyPixel());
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
    /// The first conquest waits for a line, and chance alone would hardly hit two camps. Without strokes that cut lines
    /// it may never end.
    /// </summary>
    private string DrawLine(CityMapMgr map)
    {
        if (random.Next(3) == 0)
            return "cut " + Stroke(AnyPixel(), AnyPixel());
        var camps = map.builds;
        var from = camps.FindAll(camp => camp.CampType == EnumCTO.CampType.Blue) is { Count: > 0 } own
            ? own[random.Next(own.Count)]
            : camps[0];
        var to = camps[random.Next(camps.Count)];
        return $"line from camp {from.id} to {to.id} " + Stroke(PixelOfCamp(from), PixelOfCamp(to));

        Vector2 PixelOfCamp(BuildInfo camp)
        {
            var (at, application) = (map.camera.WorldToViewport(camp.Position), GameHost.Current.Application);
            return new Vector2(at.X * application.ScreenWidth, at.Y * application.ScreenHeight);
        }
    }

    private string Stroke(Vector2 from, Vector2 to)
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
        Pointer.Move(AnyPixel());
        Pointer.Scroll(new Vector2(0, random.Next(-3, 4)));
        return "wheel";
    }

    private string Type(TextInput input)
    {
        var (text, path) = (s_typed[random.Next(s_typed.Length)], input.Object.Path);
        input.SelectAll();
        input.Insert(text);
        Pointer.Focused = null;
        return $"type {text[..Math.Min(12, text.Length)]} into {path}";
    }

    private static string Back()
    {
        var what = "back from " + UIMgr.instance.GetCurrentUI()?.uiName;
        UIMgr.instance.OnEscape();
        return what;
    }

    private Vector2 AnyPixel() =>
        new(random.Next(GameHost.Current.Application.ScreenWidth),
            random.Next(GameHost.Current.Application.ScreenHeight));

    private static IEnumerable<SceneObject> Touchable() =>
        UIMgr.desktopRoot.GetComponentsInChildren<TouchArea>(includeInactive: false).Select(area => area.Object);

    private static bool TryTap(SceneObject target)
    {
        if (!IsReached(target))
            return false;
        Pointer.Click(PixelOf(target));
        return true;
    }
}
