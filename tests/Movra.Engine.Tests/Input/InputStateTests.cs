/*
 * Checks how presses, pointer moves, text and wheel turns show up in the input state. Each test
 * feeds the current state by hand, runs frames through the host and then reads the state, because
 * input takes effect only when a frame runs. The base constructor starts the host before the state
 * is fetched here.
 */
using System.Numerics;
using Movra.Engine.Input;

namespace Movra.Engine.Tests.Input;

public sealed class InputStateTests : HostTest
{
    private readonly InputState _input;

    public InputStateTests() => _input = InputState.Current;

    [Fact]
    public void Press_and_release_are_reported_even_if_both_happen_within_one_frame()
    {
        _input.Press(Key.Escape);
        Assert.False(_input.IsDown(Key.Escape));
        // The tuple holds down, back pressed and released. The two pressed values differ in the
        // next frame: the key stays down, but the back press is reported only once.
        Assert.Equal((true, true, false), NextFrame());
        Assert.Equal((true, false, false), NextFrame());
        _input.Release(Key.Escape);
        Assert.Equal((false, false, true), NextFrame());
        // With no frame in between, the key is never seen as down, yet the press and the release
        // must both be reported.
        _input.Press(Key.Escape);
        _input.Release(Key.Escape);
        Assert.Equal((false, true, true), NextFrame());
        Assert.Equal((false, false, false), NextFrame());

        (bool, bool, bool) NextFrame()
        {
            Host.RunFrame(0.01f);
            return (_input.IsDown(Key.Escape), _input.WasBackPressed, _input.WasReleased(Key.Escape));
        }
    }

    [Fact]
    public void A_pressed_mouse_button_counts_as_a_touch()
    {
        var phases = new List<TouchPhase?>();
        // Without a pressed button there is no touch, so this move adds null.
        RunFrameAfter(() => _input.MovePointer(new Vector2(10, 0)));
        RunFrameAfter(() => _input.Press(PointerButton.Primary));
        RunFrameAfter(() => { });
        RunFrameAfter(() => _input.MovePointer(new Vector2(15, 5)));
        // The pointer went from (10, 0) to (15, 5) while the button was held, which makes a delta
        // of (5, 5).
        Assert.Equal(new Vector2(5, 5), _input.Touch!.Value.Delta);
        RunFrameAfter(() => _input.Release(PointerButton.Primary));
        RunFrameAfter(() => { });
        Assert.Equal([null, TouchPhase.Began, TouchPhase.Stationary, TouchPhase.Moved, TouchPhase.Ended, null], phases);

        void RunFrameAfter(Action input)
        {
            input();
            Host.RunFrame(0.01f);
            phases.Add(_input.Touch?.Phase);
        }
    }

    [Fact]
    public void Text_and_wheel_input_last_one_frame_and_typing_does_not_move_the_axes()
    {
        _input.Type("añ");
        _input.TurnWheel(new Vector2(0, 2));
        _input.Press(Key.A);
        Host.RunFrame(0.01f);
        Assert.Equal("añ", string.Concat(_input.Text));
        Assert.Equal((1f, -1f, 0f),
            (_input.GetAxis("Mouse ScrollWheel"), _input.GetAxis("Horizontal"), _input.GetAxis("Vertical")));
        // The A key is still held, so the horizontal axis falls to 0 because of typing, whereas
        // the wheel falls to 0 because its frame is over.
        _input.IsTyping = true;
        Host.RunFrame(0.01f);
        Assert.Empty(_input.Text);
        Assert.Equal((0f, 0f), (_input.GetAxis("Mouse ScrollWheel"), _input.GetAxis("Horizontal")));
    }

    [Fact]
    public void Escape_first_cancels_a_word_in_the_input_method_and_then_goes_back()
    {
        _input.HasInputMethod = _input.IsTyping = true;
        // A letter typed with the input method on begins a word, which the first Escape has to use
        // up before a second one can go back.
        _input.Press(Key.M);
        Host.Run(0.3f);
        Assert.False(EscapeGoesBack());
        Assert.True(EscapeGoesBack());

        bool EscapeGoesBack()
        {
            _input.Press(Key.Escape);
            _input.Release(Key.Escape);
            Host.RunFrame(0.01f);
            return _input.WasBackPressed;
        }
    }
}
