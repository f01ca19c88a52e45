using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Tests that screens with malformed texts or templates can still be closed and don't flood the log.</summary>
public class BadInputTests : ScreenTest
{
    private const string Question = "Do you really want to tear this building down? Its level will be lost.";

    [Theory]
    [InlineData("[FF0000][b][url=https://example.org][i]never closed [00FF", 1, 640)]
    [InlineData(Question, 10, 640)]
    [InlineData("😀", 40, 640)]
    [InlineData(Question, 1, 300)]
    public void A_dialog_with_any_text_stays_in_the_window_and_can_be_answered(string text, int repetitions,
        int windowWidth)
    {
        Host.Application.SetScreenSize(windowWidth, 1024);
        Logged.Clear();
        var isAnswered = false;
        text = string.Concat(Enumerable.Repeat(text, repetitions));
        Screens.ShowOKCancelMessageBox(text, () => isAnswered = true, null, tip: text);
        Host.Run(0.5f);

        var box = Screens.GetCurrentUI()!;
        foreach (var widget in new Widget[] { box.topFrame!.Need<Widget>(), box.xLabel("tip"), box.xLabel("Message") })
            Assert.All(widget.WorldCorners, corner => Assert.InRange(corner.X, UIMgr.screenRect.X, UIMgr.screenRect.Z));
        Assert.All(box.topFrame.Need<Widget>().WorldCorners,
            corner => Assert.InRange(corner.Y, UIMgr.screenRect.Y, UIMgr.screenRect.W));
        Tap(box.xWidget<XList>("btnList")[0]);
        Assert.True(isAnswered);
        Assert.DoesNotContain(Logged, IsWarningOrError);
    }

    [Fact]
    public void A_screen_with_a_missing_child_is_logged_once_and_can_be_left()
    {
        DefineScreen("Home", "type='FULL_SCREEN'");
        var homeScreen = Open("Home");
        Files.Add("UI/MessageBox.xml", """
            <template>
              <UIMessageBox/>
              <panel><sprite name="UI" width="400" height="300"/></panel>
            </template>
            """);
        Logged.Clear();

        Screens.ShowMessageBox(Question);
        Host.Run(0.5f);
        if (Screens.GetCurrentUI() != homeScreen)
            Screens.OnEscape();

        Assert.Same(homeScreen, Screens.GetCurrentUI());
        Assert.Single(Logged, IsWarningOrError);
    }

    private static bool IsWarningOrError((LogSeverity Kind, string Text) message) => message.Kind > LogSeverity.Info;
}
