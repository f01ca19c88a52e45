using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>What a player is about on a screen: where he reads, what he types and how many he has chosen.</summary>
internal static class ViewState
{
    private const string Typed = "7";

    /// <summary>Reads the middle of all lists, types everywhere, and chooses half of what can be had.</summary>
    public static void Fill(string screen)
    {
        foreach (var input in Parts<TextInput>(screen))
            input.Text = Typed;
        foreach (var bar in Parts<XNumSelectProcessBar>(screen))
            bar.SetNum(Math.Max(1, bar.maxNum / 2));
        GameHost.Current.Run(0.2f);
        Scroll(screen);
    }

    /// <summary>Reads the middle of all lists.</summary>
    public static void Scroll(string screen)
    {
        foreach (var view in Long(screen))
            view.ScrollTo(view.Horizontal ? 0.5f : 0, view.Vertical ? 0.5f : 0, instant: true);
    }

    public static void Rewind(string screen)
    {
        foreach (var view in Long(screen))
            view.ResetPosition();
    }

    public static Dictionary<string, string> Read(string screen) => new(
    [
        .. Parts<TextInput>(screen).Select(static input => Note(input, input.Text)),
        .. Parts<XNumSelectProcessBar>(screen).Select(static bar => Note(bar, $"{bar.curNum}")),
        .. Parts<UIToggleEx>(screen).Select(static tabs => Note(tabs, tabs.currentTab?.Name ?? "")),
        .. ScrollPositions(screen),
    ]);

    /// <summary>
    /// Something happens while he drags a slider, and again while he types a number. Both have to go on and count.
    /// </summary>
    public static IEnumerable<string> Dropped(string screen, Action happen)
    {
        var bars = Parts<XNumSelectProcessBar>(screen);
        if (Array.Find(bars, static bar => Field(bar) != null)?.Object.Path is not { } place)
            yield break;
        var pointer = PointerEvents.Current;
        Rewind(screen);
        GameHost.Current.Run(0.2f);
        var start = PixelOf(Bar().Object.NeedInChildren<Slider>());
        pointer.Move(start);
        pointer.Press();
        pointer.Move(start + 20 * Vector2.UnitX);
        happen();
        var before = Bar().curNum;
        pointer.Move(start - 60 * Vector2.UnitX);
        pointer.Release();
        if (before == 0 || Bar().curNum >= before)
            yield return $"{place} was dragged from {before} to {Bar().curNum}";

        pointer.ClickOn(Field(Bar())!);
        GameHost.Current.Run(0.5f);
        var pad = UIMgr.instance.GetUI("NumInputUI")!;
        pointer.ClickOn(pad.Need(Typed + "Btn"));
        happen();
        pointer.ClickOn(pad.Need("SureBtn"));
        GameHost.Current.Run(0.2f);
        if ($"{Bar().curNum}" != Typed)
            yield return $"{place} is {Bar().curNum}, though {Typed} was typed";

        XNumSelectProcessBar Bar() =>
            Array.Find(Parts<XNumSelectProcessBar>(screen), bar => bar.Object.Path == place)!;
    }

    /// <summary>How far each list is scrolled.</summary>
    public static Dictionary<string, string> ScrollPositions(string screen) => new(Long(screen).Select(
        static view => Note(view, $"{view.Panel.ClipOffset.X:0} {view.Panel.ClipOffset.Y:0}")));

    /// <summary>What has been taken from him; what isn't there any more can't be.</summary>
    public static IEnumerable<string> Lost(Dictionary<string, string> before, Dictionary<string, string> now) =>
        before.Where(each => now.GetValueOrDefault(each.Key, each.Value) != each.Value)
            .Select(each => $"{each.Key} was {each.Value}, is {now[each.Key]}");

    private static IEnumerable<ScrollView> Long(string screen) =>
        Parts<ScrollView>(screen).Where(static view => view.NeedsScrolling);

    private static T[] Parts<T>(string screen) where T : Component =>
        UIMgr.instance.GetUI(screen) is { ActiveInHierarchy: true } go
            ? [.. go.GetComponentsInChildren<T>(includeInactive: false)] : [];

    private static SceneObject? Field(XNumSelectProcessBar bar) => bar.Object.Parent!.Find("numArea");

    private static Vector2 PixelOf(Slider slider) => Monkey.Monkey.PixelOf(slider.Object);

    private static KeyValuePair<string, string> Note(Component part, string state) =>
        new($"{part.Object.Path} {part.GetType().Name}", state);
}
