/*
 * Plays tweens on one object by letting the host run for a given time, then compares the object's
 * state, the number of finished callbacks and whether the tween is still enabled. A tween starts
 * by itself when it is added and disables itself at its end.
 */
using System.Numerics;
using Movra.Engine.Tweens;

namespace Movra.Engine.Tests.Tweens;

public sealed class TweenComponentTests : HostTest
{
    private readonly SceneObject _object;
    private int _finishedCount;

    public TweenComponentTests() => _object = new SceneObject("o");

    [Fact]
    public void A_tween_plays_forward_and_back_and_reports_each_end()
    {
        var tween = _object.AddComponent<PositionTween>();
        (tween.To, tween.Duration) = (new Vector3(10, 0, 0), 0.5f);
        tween.AddFinishedCallback(() => _finishedCount++);
        Host.Run(0.25f);
        Assert.Equal(5, _object.Transform.LocalPosition.X, 0.01f);
        // Turns round at the halfway point, so 0.25 seconds are enough to get back, and this end
        // counts as finished too.
        tween.PlayReverse();
        Host.Run(0.3f);
        Assert.Equal((0, 1, false), (_object.Transform.LocalPosition.X, _finishedCount, tween.Enabled));

        tween.PlayForward();
        Host.Run(0.6f);
        // Goes back to the start at once, without a callback. Finish then jumps to the other end
        // and does make the call.
        tween.Restart();
        Assert.Equal((0, 2), (_object.Transform.LocalPosition.X, _finishedCount));
        tween.Finish();
        Assert.Equal((10, 3, false), (_object.Transform.LocalPosition.X, _finishedCount, tween.Enabled));
    }

    [Fact]
    public void Begin_reuses_a_running_tween_of_the_same_group_and_drops_its_callback()
    {
        var hide = ScaleTween.Begin(_object, 0.3f, Vector3.Zero);
        hide.SetFinishedCallback(() => _finishedCount++);
        Host.Run(0.1f);
        var show = ScaleTween.Begin(_object, 0.2f, Vector3.One);
        Assert.Same(hide, show);
        Host.Run(0.4f);
        Assert.Equal((0, Vector3.One), (_finishedCount, _object.Transform.LocalScale));

        // Begin no longer finds this tween in its group and adds a new one. With a duration of 0,
        // that one applies its target at once and is already disabled.
        show.Group = 1;
        var immediate = ScaleTween.Begin(_object, 0, new Vector3(2));
        Assert.NotSame(show, immediate);
        Assert.Equal((false, new Vector3(2)), (immediate.Enabled, _object.Transform.LocalScale));
    }

    [Fact]
    public void A_ping_pong_tween_runs_until_it_is_disabled_even_while_game_time_stands_still()
    {
        var faded = _object.AddComponent<Faded>();
        var tween = _object.AddComponent<AlphaTween>();
        (tween.From, tween.To, tween.Duration, tween.Repeat) = (0, 1, 0.5f, TweenRepeat.PingPong);
        Host.Clock.Scale = 0;
        // 0.75 seconds are one and a half passes: up to 1 and back to 0.5. Another 0.5 seconds
        // lead down to 0 and up to 0.5 again.
        Host.Run(0.75f);
        Assert.Equal(0.5f, faded.Alpha, 0.01f);
        Host.Run(0.5f);
        Assert.Equal(0.5f, faded.Alpha, 0.01f);
        tween.Enabled = false;
        // If it were still running, the alpha would reach 1 by now.
        Host.Run(0.25f);
        Assert.Equal(0.5f, faded.Alpha, 0.01f);
    }

    [Fact]
    public void A_long_frame_that_opens_a_screen_does_not_skip_a_short_tween()
    {
        var tween = ScaleTween.Begin(_object, 0.15f, Vector3.Zero);
        // Each frame lasts twice as long as the tween. It must still be near its beginning after
        // both, so a long frame can't count in full.
        Host.RunFrame(0.3f);
        Host.RunFrame(0.3f);
        Assert.True(tween.Enabled);
        Assert.InRange(_object.Transform.LocalScale.X, 0.7f, 0.99f);
    }

    private sealed class Faded : Component, IHasAlpha
    {
        public float Alpha { get; set; } = 1;
    }
}
