/*
 * Checks the life of a window host, from a startup that runs while the window opens, through a
 * change of orientation, to the end of its main loop when the game quits.
 */
using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

public class WindowHostTests : WindowTest
{
    [WindowFact]
    public void The_window_follows_the_requested_orientation_and_closes_with_the_game()
    {
        var application = Window.Game.Application;
        var resizes = 0;
        application.ScreenResized += () => resizes++;
        var (width, height) = (application.ScreenWidth, application.ScreenHeight);

        application.RequestOrientation(upright: false);
        // The window may take a while to change, so the loop waits through up to 3000 pauses of 10
        // ms, about 30 seconds, and ends at the first resize.
        for (var i = 0; i < 3000 && resizes == 0; i++)
        {
            Window.RunFrame(0.1f);
            Thread.Sleep(10);
        }
        Assert.Equal((height, width, 1), (application.ScreenWidth, application.ScreenHeight, resizes));

        var startFrame = Window.Game.Clock.Frame;
        Window.Game.Drawing += () =>
        {
            if (Window.Game.Clock.Frame == startFrame + 5)
                application.Quit();
        };
        Window.Run();
        // Quitting while a frame is drawn must end the loop with that frame, before the clock
        // moves on.
        Assert.Equal(startFrame + 5, Window.Game.Clock.Frame);
    }

    [WindowFact]
    public void The_game_starts_while_its_window_opens()
    {
        var options = new WindowOptions { IsHidden = true };
        // An error during startup has to reach the caller of the constructor.
        Assert.Throws<InvalidDataException>(() => new WindowHost(options, startup: new BackgroundStartup(
            static () => throw new InvalidDataException("damaged"), static () => { }, static () => true)));

        var drawCount = 0;
        using var window = new WindowHost(options, startup: new BackgroundStartup(
            () => new SceneObject("camera").AddComponent<Camera>().Culling += () => drawCount++,
            static () =>
            {
                Lights.Current.Prepare();
                Thread.Sleep(200);
            },
            static () => Time.Frame >= 5));
        // Once the game is ready, it runs no more frames in the background, because later frames may need the window.
        Assert.Equal(5, window.Game.Clock.Frame);
        Assert.Equal(0, drawCount);
        // The camera was created during startup but is drawn for the first time here.
        window.RunFrame(0.1f);
        Assert.Equal(1, drawCount);
    }
}
