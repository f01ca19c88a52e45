/*
 * Checks the size of real windows: swapping width and height on request, and shrinking to fit the
 * screen. Each test opens its own window, because the starting size matters.
 */
using Movra.Engine.Drawing;
using Raylib_cs;

namespace Movra.Engine.Tests.Drawing;

public class WindowShapeTests
{
    [WindowFact]
    public void Window_switches_between_landscape_and_portrait_on_request()
    {
        using var window = new WindowHost(new WindowOptions { Width = 520, Height = 700, IsHidden = true });
        window.RunFrame(0);
        Assert.Equal((700, 520), ResizeAndGetSize(upright: false));
        // Asking again for the current orientation must not swap the sides back.
        Assert.Equal((700, 520), ResizeAndGetSize(upright: false));
        Assert.Equal((520, 700), ResizeAndGetSize(upright: true));

        (int, int) ResizeAndGetSize(bool upright)
        {
            window.Game.Application.RequestOrientation(upright);
            window.RunFrame(0);
            // The new size has to be in place after two frames.
            window.RunFrame(0);
            return (window.Game.Application.ScreenWidth, window.Game.Application.ScreenHeight);
        }
    }

    [WindowFact]
    public void Window_that_is_too_high_for_the_screen_shrinks_in_proportion()
    {
        using var window = new WindowHost(new WindowOptions { Width = 1000, Height = 2000 });
        var application = window.Game.Application;
        // The window manager may take a while to resize the window.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            // Running frames while waiting lets the window notice its new size. The wait fails
            // after 10 seconds.
            window.RunFrame(0);
            // The integer division rounds down, so a window of 450 by 901 still counts as in
            // proportion.
            return application.ScreenHeight < Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor())
                && application.ScreenWidth == application.ScreenHeight / 2;
        }, 10000));
    }
}
