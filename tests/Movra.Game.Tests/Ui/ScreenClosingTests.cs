/*
 * Checks how screens close and what follows: the closing animation, the back key, the limit on
 * hidden screens, the counters, calls by name and modal clicks. Each test adds templates with
 * DefineScreen and opens them through UIMgr. It then reads the Calls list, in which each
 * TestScreen logs what happens to it, in order. Click, ClickAt and Press feed InputState and run
 * frames, so clicks and keys take effect only as the simulated game advances.
 */
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ScreenClosingTests : ScreenTest
{
    private const string CloseButtonXml =
        """<sprite name="UI" width="400" height="300"><button name="Close" image="btn_guanbianniu" width="60" height="60"/></sprite>""";

    /// <summary>
    /// The second value is a time after the click at which the animation must still be running.
    /// Another 0.2 s must finish it, so ALPHA has to end between 0.2 and 0.4 s, and SCALE between
    /// 0.1 and 0.3 s, give or take the click's own frames.
    /// </summary>
    [Theory]
    [InlineData("ALPHA", 0.2f)]
    [InlineData("SCALE", 0.1f)]
    public void Screen_that_fades_out_takes_no_clicks_and_can_be_reopened(string animation,
        float secondsUntilAlmostClosed)
    {
        DefineScreen("A", $"animation='{animation}'", CloseButtonXml);
        var a = Open("A");
        Host.Run(0.3f);
        var closeEventCount = 0;
        Screens.eventService.SetEventListener("ui_close.A", a, _ => closeEventCount++);
        // The second click hits a screen that is already fading out, so it must raise no second
        // event. The screen still counts as active until the fade ends.
        Click(a);
        Click(a);
        Assert.Equal(1, closeEventCount);
        Assert.True(Screens.IsUIActive("A"));

        // Reopening during the fade must cancel the closing. The 0.5 s that follow are longer than
        // either animation, so a closing that went on would add "close" to the calls.
        Open("A", "again");
        Host.Run(0.5f);
        Assert.Equal(["start", "show ", "show again"], a.Calls);

        Click(a);
        Host.Run(secondsUntilAlmostClosed);
        Assert.True(Screens.IsUIActive("A"));
        Host.Run(0.2f);
        Assert.False(Screens.IsUIActive("A"));
        Assert.Equal("close", a.Calls[^1]);
    }

    [Fact]
    public void Screen_that_is_closed_before_it_starts_never_shows()
    {
        // ShowUI is called directly, because Open would run the frame in which the screen starts.
        // Closed before that frame, the screen gets neither "start" nor "show", yet opening it
        // later works as usual.
        DefineScreen("A", "animation='SCALE'", CloseButtonXml);
        var a = Screens.ShowUI("A")!.Need<TestScreen>();
        Screens.CloseUI("A");
        Host.Run(0.5f);
        Assert.Empty(a.Calls);
        Assert.False(Screens.IsUIActive("A"));
        Open("A", "later");
        Assert.Equal(["start", "show later"], a.Calls);
    }

    [Fact]
    public void Current_screen_is_the_last_one_still_open()
    {
        foreach (var name in new[] { "A", "B", "C", "NetworkLoadingUI" })
            DefineScreen(name);
        var a = Open("A");
        Open("B");
        Open("C");
        Open("NetworkLoadingUI");
        Assert.Equal("C", Screens.GetCurrentUI()!.uiName);

        // B is closed from the middle of the stack, so once Escape has closed C, the current
        // screen must be A.
        Screens.CloseUI("B");
        Press(Key.Escape);
        Assert.False(Screens.IsUIActive("C"));
        Assert.Same(a, Screens.GetCurrentUI());

        // While isGuiding is set, Escape closes nothing. The static flag is reset before the
        // assertion, so that a failure doesn't leave it set for other tests.
        TaskController.isGuiding = true;
        Press(Key.Escape);
        TaskController.isGuiding = false;
        Assert.True(a.IsActive());
    }

    [Fact]
    public void Twenty_hidden_screens_stay_cached()
    {
        // Of the 26 screens, 25 are closed, all but S3. Twenty may stay hidden, so the five closed
        // first are destroyed: 0, 1, 2, 4 and 5. S25 is still cached and opens again, which leaves
        // S3 and S25 as the two open ones.
        for (var i = 0; i <= 25; i++)
        {
            DefineScreen("S" + i);
            Open("S" + i);
            if (i == 0)
                Screens.SystemCloseUI("S0");
            else if (i != 3)
                Screens.CloseUI("S" + i);
        }
        Open("S25");

        var destroyedIndexes = Enumerable.Range(0, 26).Where(i => Screens.FindUI("S" + i) == null);
        Assert.Equal([0, 1, 2, 4, 5], destroyedIndexes);
        Assert.Equal(2, Screens.openingUIOtherCount);
    }

    [Fact]
    public void Open_windows_and_loading_screens_are_counted()
    {
        // Window and Plain differ only in the Close button, which decides the counter they go to
        // and whether ClosePanelUI closes them. MainCityUI goes to none of the three counters.
        DefineScreen("Window", content: CloseButtonXml);
        DefineScreen("Plain");
        DefineScreen("SceneLoadingUI");
        DefineScreen("MainCityUI");
        foreach (var name in new[] { "Window", "Plain", "SceneLoadingUI", "MainCityUI" })
            Open(name);

        Assert.Equal((1, 1, 1), (Screens.openingUICount, Screens.openingUIOtherCount, Screens.openingUILoadingCount));
        // Without Window, one counted screen is left, which is more than 0 but not more than 1.
        // With all three names excluded none is left, so MainCityUI doesn't count here either.
        Assert.False(Screens.CheckUIOpenExceptName("Window", 1));
        Assert.True(Screens.CheckUIOpenExceptName("Window", 0));
        Assert.False(Screens.CheckUIOpenExceptList(["Window", "Plain", "SceneLoadingUI"], 0));

        Screens.ClosePanelUI();
        Assert.Equal([false, true], new[] { "Window", "Plain" }.Select(Screens.IsUIActive));
        Screens.ResetAllUI("Plain");
        RunFrames();
        Assert.Equal([true, false], new[] { "Plain", "MainCityUI" }.Select(name => Screens.FindUI(name) != null));
        Screens.ResetAllUI();
        Assert.False(Screens.alreadyShowPanel());
        Assert.Null(Screens.GetCurrentUI());
    }

    [Fact]
    public void Only_callable_methods_of_open_screens_are_called_by_name()
    {
        DefineScreen("A");
        var a = Open("A");
        a.Calls.Clear();

        // Only the first call may leave a trace. The others name a method that isn't callable, a
        // screen that doesn't exist and a screen that is already closed, and must pass without an
        // exception.
        Screens.OnEvent("A", "Note", "hello");
        Screens.OnEvent("A", "NotCallable");
        Screens.OnEvent("NoSuchUI", "Note", "hello");
        Screens.CloseUI("A");
        Screens.OnEvent("A", "Note", "hello");

        Assert.Equal(["note hello", "close"], a.Calls);
    }

    [Fact]
    public void A_modal_screen_receives_clicks_outside_it()
    {
        DefineScreen("Behind", content: CloseButtonXml);
        DefineScreen("A", "modal='MODAL_WITH_DARK'", """<sprite name="UI" width="100" height="100" top="20"/>""");
        var behind = Open("Behind");
        var a = Open("A");
        // Behind's button lies outside A's sprite, so A gets this click as "click beside". The
        // next click is 70 pixels below the top edge, in the middle of the sprite, which spans 20
        // to 120, and adds no call.
        Click(behind);
        ClickAt(320, 1024 - 70);
        Assert.Equal(["start", "show ", "click beside"], a.Calls);

        // The area that catches clicks must grow with the window, so a click near the new right
        // edge counts too. With A closed, the click in the new centre, 640 and 512, reaches
        // Behind's button again.
        Host.Application.SetScreenSize(1280, 1024);
        ClickAt(1270, 10);
        Assert.Equal("click beside", a.Calls[^1]);
        Assert.Equal(4, a.Calls.Count);
        Screens.CloseUI("A");
        ClickAt(640, 512);
        Assert.False(behind.IsActive());
    }

    /// <summary>
    /// Turns the button's viewport position, from 0 to 1, into pixels of a 640 by 1024 window.
    /// After SetScreenSize it would miss, so tests then call ClickAt with their own pixels.
    /// </summary>
    private void Click(TestScreen screen)
    {
        var viewportPoint =
            PointerEvents.CameraOf(screen.Object)!.WorldToViewport(screen.xButton("Close").Transform.Position);
        ClickAt(viewportPoint.X * 640, viewportPoint.Y * 1024);
    }

    /// <summary>
    /// Unlike Tap, this goes through InputState. The frame between press and release lets the game
    /// see the button held down, and the last frame lets it handle the release.
    /// </summary>
    private void ClickAt(float x, float y)
    {
        var input = InputState.Current;
        input.MovePointer(new(x, y));
        input.Press(PointerButton.Primary);
        RunFrames();
        input.Release(PointerButton.Primary);
        RunFrames();
    }

    private void Press(Key key)
    {
        InputState.Current.Press(key);
        RunFrames();
        InputState.Current.Release(key);
        RunFrames();
    }
}
