/*
 * Reads and changes the widgets of a screen that is named by a string, so that a test can compare
 * what a player left behind with what is there later. Nearly all access goes through FindAll,
 * which looks the widgets up afresh on each call and holds no state. ReadState and
 * ReadScrollPositions build dictionaries keyed by path and type, and FindChanges compares two of
 * them, ignoring keys that exist on one side only. FindLostInput goes another way: it uses the
 * pointer and checks the result in the middle of a drag and of typing.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>
/// Sets and reads what a player has done on a screen: scrolled lists, typed texts, chosen numbers and tabs.
/// </summary>
internal static class ViewState
{
    /// <summary>
    /// Also the first part of a button name on the number pad, so it has to stay a single digit
    /// that one click can enter.
    /// </summary>
    private const string TypedDigit = "7";

    /// <summary>
    /// Types into all text fields, sets all numbers to half of their maximum and scrolls all lists to the middle.
    /// </summary>
    public static void FillInputsAndScroll(string screen)
    {
        foreach (var input in FindAll<TextInput>(screen))
            input.Text = TypedDigit;
        // The lower bound of 1 keeps the number different from zero: a maximum of 10 gives 5, a
        // maximum of 1 gives 1.
        foreach (var bar in FindAll<XNumSelectProcessBar>(screen))
            bar.SetNum(Math.Max(1, bar.maxNum / 2));
        // Scrolling comes after this pause, so that a layout that reacts to the new values has had
        // time to do so.
        GameHost.Current.Run(0.2f);
        ScrollToMiddle(screen);
    }

    public static void ScrollToMiddle(string screen)
    {
        // An axis that the view does not scroll gets 0 instead of the middle.
        foreach (var view in ScrollableViews(screen))
            view.ScrollTo(view.Horizontal ? 0.5f : 0, view.Vertical ? 0.5f : 0, instant: true);
    }

    public static void ScrollToStart(string screen)
    {
        foreach (var view in ScrollableViews(screen))
            view.ResetPosition();
    }

    /// <summary>
    /// The dictionary constructor throws on a duplicate key, so two widgets of one type must not
    /// share a path.
    /// </summary>
    public static Dictionary<string, string> ReadState(string screen) => new(
    [
        .. FindAll<TextInput>(screen).Select(static input => CreateEntry(input, input.Text)),
        .. FindAll<XNumSelectProcessBar>(screen).Select(static bar => CreateEntry(bar, $"{bar.curNum}")),
        .. FindAll<UIToggleEx>(screen).Select(static tabs => CreateEntry(tabs, tabs.currentTab?.Name ?? "")),
        .. ReadScrollPositions(screen),
    ]);

    /// <summary>
    /// Causes a change while the player drags a slider, and again while the player types a number. Returns a fault for
    /// each input that was lost.
    /// </summary>
    public static IEnumerable<string> FindLostInput(string screen, Action causeChange)
    {
        // Remembers the path of the first bar with a number field, not the bar itself, because the
        // change may replace the object. Without such a bar there is nothing to test and no fault
        // is returned.
        var bars = FindAll<XNumSelectProcessBar>(screen);
        if (Array.Find(bars, static bar => NumberField(bar) != null)?.Object.Path is not { } path)
            yield break;
        var pointer = PointerEvents.Current;
        ScrollToStart(screen);
        GameHost.Current.Run(0.2f);
        var start = PixelOf(FindBar().Object.NeedInChildren<Slider>());
        pointer.Move(start);
        pointer.Press();
        // The slider is held 20 pixels right of its start during the change, then pulled to 60
        // pixels left of it. If the drag has survived, the number must fall. A number of 0 could
        // not fall, so it counts as a fault too.
        pointer.Move(start + 20 * Vector2.UnitX);
        causeChange();
        var numberBefore = FindBar().curNum;
        pointer.Move(start - 60 * Vector2.UnitX);
        pointer.Release();
        if (numberBefore == 0 || FindBar().curNum >= numberBefore)
            yield return $"{path} was dragged from {numberBefore} to {FindBar().curNum}";

        pointer.ClickOn(NumberField(FindBar())!);
        GameHost.Current.Run(0.5f);
        var pad = UIMgr.instance.GetUI("NumInputUI")!;
        // The digit is typed before the change and confirmed after it, so the bar shows 7 only if
        // the pad has kept its text.
        pointer.ClickOn(pad.Need(TypedDigit + "Btn"));
        causeChange();
        pointer.ClickOn(pad.Need("SureBtn"));
        GameHost.Current.Run(0.2f);
        if ($"{FindBar().curNum}" != TypedDigit)
            yield return $"{path} is {FindBar().curNum}, though {TypedDigit} was typed";

        XNumSelectProcessBar FindBar() =>
            Array.Find(FindAll<XNumSelectProcessBar>(screen), bar => bar.Object.Path == path)!;
    }

    /// <summary>
    /// Offsets are rounded to whole units, so a shift from 12.1 to 12.4 does not count as a change.
    /// </summary>
    public static Dictionary<string, string> ReadScrollPositions(string screen) => new(ScrollableViews(screen).Select(
        static view => CreateEntry(view, $"{view.Panel.ClipOffset.X:0} {view.Panel.ClipOffset.Y:0}")));

    /// <summary>Describes each entry whose value has changed. Ignores entries that no longer exist.</summary>
    public static IEnumerable<string> FindChanges(Dictionary<string, string> before, Dictionary<string, string> now) =>
        before.Where(entry => now.GetValueOrDefault(entry.Key, entry.Value) != entry.Value)
            .Select(entry => $"{entry.Key} was {entry.Value}, is {now[entry.Key]}");

    private static IEnumerable<ScrollView> ScrollableViews(string screen) =>
        FindAll<ScrollView>(screen).Where(static view => view.NeedsScrolling);

    /// <summary>
    /// Gives an empty array for a screen that is missing or hidden, so the callers do nothing then
    /// instead of failing.
    /// </summary>
    private static T[] FindAll<T>(string screen) where T : Component =>
        UIMgr.instance.GetUI(screen) is { ActiveInHierarchy: true } screenObject
            ? [.. screenObject.GetComponentsInChildren<T>(includeInactive: false)] : [];

    /// <summary>
    /// The field is a sibling of the bar, hence the step up to the parent. Null means that the bar
    /// has none.
    /// </summary>
    private static SceneObject? NumberField(XNumSelectProcessBar bar) => bar.Object.Parent!.Find("numArea");

    private static Vector2 PixelOf(Slider slider) => Monkey.Monkey.PixelOf(slider.Object);

    private static KeyValuePair<string, string> CreateEntry(Component component, string state) =>
        new($"{component.Object.Path} {component.GetType().Name}", state);
}
