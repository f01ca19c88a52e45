using Movra.Engine.Input;
using Movra.Engine.Tests.Drawing;

namespace Movra.Engine.Tests.Input;

public sealed class WindowInputTests : WindowTest
{
    [WindowFact]
    public void A_window_fills_the_input_and_shares_the_clipboard_unless_a_script_has_it()
    {
        Window.Step(0.01f);
        var input = InputState.Current;
        input.Press(Key.Enter);
        Window.Step(0.01f);
        Assert.Null(input.Touch);
        Assert.False(input.IsDown(Key.Enter));
        input.IsScripted = true;
        input.Press(Key.Enter);
        Window.Step(0.01f);
        Assert.True(input.IsDown(Key.Enter));
        input.Clipboard = "你好";
        Assert.Equal("你好", input.Clipboard);
    }
}
