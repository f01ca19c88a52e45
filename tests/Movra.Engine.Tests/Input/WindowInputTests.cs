/*
 * Checks that a key press made by code has no effect in a hidden window's frames until the input
 * state is marked as scripted, and that the clipboard returns Chinese text unchanged.
 */
using Movra.Engine.Input;
using Movra.Engine.Tests.Drawing;

namespace Movra.Engine.Tests.Input;

public sealed class WindowInputTests : WindowTest
{
    [WindowFact]
    public void Input_comes_from_the_window_unless_it_is_scripted()
    {
        Window.RunFrame(0.01f);
        var input = InputState.Current;
        input.Press(Key.Enter);
        Window.RunFrame(0.01f);
        Assert.Null(input.Touch);
        Assert.False(input.IsDown(Key.Enter));
        input.IsScripted = true;
        input.Press(Key.Enter);
        Window.RunFrame(0.01f);
        Assert.True(input.IsDown(Key.Enter));
        input.Clipboard = "你好";
        Assert.Equal("你好", input.Clipboard);
    }
}
