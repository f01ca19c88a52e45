namespace Movra.Game.Tests.Ui;

public class OpeningTests : ScreenTest
{
    [Fact]
    public void A_screen_starts_once_and_is_notified_when_shown_and_closed()
    {
        Define("A", "isSupportRestore='true'");
        Screens.ShowUI("A", JsonTree.Create("text", "first"));
        var a = Open("A", "second");
        Assert.Equal(["start", "show second"], a.Calls);

        Screens.CloseUI("A");
        Assert.Same(a, Open("A", "third", restore: true));
        Assert.Equal(["start", "show second", "close", "restore", "show third"], a.Calls);
    }

    [Fact]
    public void Full_screen_hides_all_but_loading_screens()
    {
        Define("Pop");
        Define("Top", "type='TOP'");
        Define("Loading", "type='LoadingUI'");
        Define("Full", "type='FULL_SCREEN'");
        var pop = Open("Pop");
        Open("Top");
        Open("Loading");
        var closed = new List<string>();
        Screens.eventService.SetEventListener("ui_close", Screens, e => closed.Add(e.ps.GetString("ui_name")));

        Open("Full");

        Assert.Equal("close", pop.Calls[^1]);
        Assert.Equal([false, false, true, true], new[] { "Pop", "Top", "Loading", "Full" }.Select(Screens.IsUIActive));
        Assert.Empty(closed);
        Screens.CloseUI("Full");
        Screens.CloseUI("Pop");
        Assert.Equal(["Full"], closed);
    }

    [Fact]
    public void Opening_a_screen_closes_the_other_one_of_its_group()
    {
        Define("A", "mutexGroup='g'");
        Define("B", "mutexGroup='g'");
        Define("C");
        Open("A");
        Open("C");
        Open("B");

        Assert.Equal([false, true, true], new[] { "A", "B", "C" }.Select(Screens.IsUIActive));
    }

    [Theory]
    [InlineData("NoSuchUI")]
    [InlineData("parts/btn")]
    [InlineData("../scenes/start")]
    [InlineData("NoScreenClass")]
    [InlineData("")]
    public void Invalid_screen_names_open_nothing(string name)
    {
        Files.Add("UI/NoScreenClass.xml", "<template><panel/></template>");
        var count = GlobalManager.uiRoot.ChildCount;
        Logged.Clear();

        Assert.Null(Screens.ShowUI(name));
        Assert.Equal(count, GlobalManager.uiRoot.ChildCount);
        Assert.Single(Logged);
    }

    [Fact]
    public void A_screen_that_fails_to_start_is_removed_and_the_hidden_screen_returns()
    {
        Define("Home", "type='FULL_SCREEN'");
        Define("Broken", "type='FULL_SCREEN' failsAtStart='true'");
        var home = Open("Home", "home");
        var wait = Game.StartRoutine(Screens.ShowUIAsync("Broken", JsonTree.Empty));
        Frame(3);

        Assert.True(wait.IsDone);
        Assert.Null(Screens.FindUI("Broken"));
        Assert.True(home.IsActive());
        Assert.Equal("show home", home.Calls[^1]);
    }
}
