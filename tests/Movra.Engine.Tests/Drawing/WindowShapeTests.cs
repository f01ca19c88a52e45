using Movra.Engine.Drawing;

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
            window.Game.Application.Turn(upright);
            window.Step(0);
            window.Step(0);
            return (window.Game.Application.ScreenWidth, window.Game.Application.ScreenHeight);
        }
    }
}
