namespace Movra.Engine.Tests.Drawing;

public class WindowHostTests : WindowTest
{
    [WindowFact]
    public void The_window_turns_with_the_screen_and_ends_with_the_game()
    {
        var screen = Window.Game.Application;
        var resizes = 0;
        screen.ScreenResized += () => resizes++;
        var (width, height) = (screen.ScreenWidth, screen.ScreenHeight);

        screen.Turn(upright: false);
        for (var i = 0; i < 3000 && resizes == 0; i++)
        {
            Window.Step(0.1f);
            Thread.Sleep(10);
        }
        Assert.Equal((height, width, 1), (screen.ScreenWidth, screen.ScreenHeight, resizes));

        var frames = Window.Game.Clock.Frame;
        Window.Game.Drawing += () =>
        {
            if (Window.Game.Clock.Frame == frames + 5)
                screen.Quit();
        };
        Window.Run();
        Assert.Equal(frames + 5, Window.Game.Clock.Frame);
    }
}
