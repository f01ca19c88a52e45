using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Tests.Drawing;

public class WindowShapeTests
{
    [WindowFact]
    public void Window_turns_when_the_game_wants_it_wide_or_upright()
    {
        using var window = new WindowHost(new WindowOptions { Width = 520, Height = 700, IsHidden = true });
        window.Step(0);
        Assert.Equal((700, 520), After(upright: false));
        Assert.Equal((700, 520), After(upright: false));
        Assert.Equal((520, 700), After(upright: true));

        (int, int) After(bool upright)
        {
            window.Game.Application.RequestOrientation(upright);
            window.Step(0);
            window.Step(0);
            return (window.Game.Application.ScreenWidth, window.Game.Application.ScreenHeight);
        }
    }

    [WindowFact]
    public void Window_that_is_too_high_for_the_screen_becomes_smaller_in_its_shape()
    {
        using var window = new WindowHost(new WindowOptions { Width = 1000, Height = 2000 });
        var screen = window.Game.Application;
        // A window manager takes its time.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            window.Step(0);
            return screen.ScreenHeight < Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor())
                && screen.ScreenWidth == screen.ScreenHeight / 2;
        }, 10000));
    }
}
