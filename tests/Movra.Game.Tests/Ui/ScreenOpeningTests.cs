/*
 * Checks what happens when a screen opens: which calls it gets, which other screens it hides, and
 * what is left after an invalid name or a failed start. The tests define templates with different
 * attributes, open them through UIMgr, and read the Calls of the TestScreen or ask UIMgr which
 * screens are active.
 */
namespace Movra.Game.Tests.Ui;

public class ScreenOpeningTests : ScreenTest
{
    [Fact]
    public void A_screen_starts_once_and_is_notified_when_shown_and_closed()
    {
        DefineScreen("A", "isSupportRestore='true'");
        // No frame runs between the two openings, so the screen hasn't started yet when the second
        // one replaces the arguments. It therefore starts once and shows only "second".
        Screens.ShowUI("A", JsonTree.Create("text", "first"));
        var screen = Open("A", "second");
        Assert.Equal(["start", "show second"], screen.Calls);

        Screens.CloseUI("A");
        // The closed screen is hidden, not destroyed, so the same object returns without a second
        // "start". "restore" comes before "show".
        Assert.Same(screen, Open("A", "third", restore: true));
        Assert.Equal(["start", "show second", "close", "restore", "show third"], screen.Calls);
    }

    [Fact]
    public void Full_screen_hides_all_but_loading_screens()
    {
        DefineScreen("Pop");
        DefineScreen("Top", "type='TOP'");
        DefineScreen("Loading", "type='LoadingUI'");
        DefineScreen("Full", "type='FULL_SCREEN'");
        var popup = Open("Pop");
        Open("Top");
        Open("Loading");
        var closedScreens = new List<string>();
        Screens.eventService.SetEventListener("ui_close", Screens, e => closedScreens.Add(e.ps.GetString("ui_name")));

        Open("Full");

        Assert.Equal("close", popup.Calls[^1]);
        Assert.Equal([false, false, true, true], new[] { "Pop", "Top", "Loading", "Full" }.Select(Screens.IsUIActive));
        // The popup got its "close" call, but hiding screens behind a full screen raises no
        // ui_close event. Closing Pop afterwards raises none either, because it is no longer open,
        // so Full remains the only entry.
        Assert.Empty(closedScreens);
        Screens.CloseUI("Full");
        Screens.CloseUI("Pop");
        Assert.Equal(["Full"], closedScreens);
    }

    [Fact]
    public void Opening_a_screen_closes_the_other_one_of_its_group()
    {
        DefineScreen("A", "mutexGroup='g'");
        DefineScreen("B", "mutexGroup='g'");
        DefineScreen("C");
        Open("A");
        Open("C");
        Open("B");

        Assert.Equal([false, true, true], new[] { "A", "B", "C" }.Select(Screens.IsUIActive));
    }

    /// <summary>
    /// Covers a missing template, paths out of or below the folder of screens, a template without a
    /// screen component, and an empty name. Each must return null, leave no object under the root
    /// and log exactly one message.
    /// </summary>
    [Theory]
    [InlineData("NoSuchUI")]
    [InlineData("parts/btn")]
    [InlineData("../scenes/start")]
    [InlineData("NoScreenClass")]
    [InlineData("")]
    public void Invalid_screen_names_open_nothing(string name)
    {
        Files.Add("UI/NoScreenClass.xml", "<template><panel/></template>");
        var childCount = GlobalManager.uiRoot.ChildCount;
        Logged.Clear();

        Assert.Null(Screens.ShowUI(name));
        Assert.Equal(childCount, GlobalManager.uiRoot.ChildCount);
        Assert.Single(Logged);
    }

    [Fact]
    public void A_screen_that_fails_to_start_is_removed_and_the_hidden_screen_returns()
    {
        DefineScreen("Home", "type='FULL_SCREEN'");
        DefineScreen("Broken", "type='FULL_SCREEN' failsAtStart='true'");
        var homeScreen = Open("Home", "home");
        // Runs as a routine, so that the test can check that opening ends despite the exception.
        // Home was hidden by the broken full screen and must be shown again with its own argument.
        var opening = Game.StartRoutine(Screens.ShowUIAsync("Broken", JsonTree.Empty));
        RunFrames(3);

        Assert.True(opening.IsDone);
        Assert.Null(Screens.FindUI("Broken"));
        Assert.True(homeScreen.IsActive());
        Assert.Equal("show home", homeScreen.Calls[^1]);
    }
}
