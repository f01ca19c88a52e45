/*
 * Checks tweens by advancing time and comparing the target's transform and the recorded callbacks
 * with expected values. Ordinary tweens advance with Host.Run, while manual ones wait for the
 * steps of TweenRunner. The tests share one pattern: start tweens on _object, let callbacks append
 * to _calls, advance, then compare. xUnit creates a new instance for each test case, so neither
 * field carries anything over.
 */
using System.Collections;
using System.Numerics;
using Movra.Engine.Tweens;

namespace Movra.Engine.Tests.Tweens;

public sealed class TweenTests : HostTest
{
    private readonly SceneObject _object;
    private readonly List<string> _calls = [];

    public TweenTests() => _object = new SceneObject("o");

    [Theory]
    [InlineData(1, false, 0f, "5", 10)]
    [InlineData(1, false, 0.5f, "0", 10)]
    [InlineData(2, false, 0f, "5", 10)]
    [InlineData(2, true, 0f, "5", 0)]
    [InlineData(3, true, 0.5f, "0", 10)]
    public void Repeats_and_delay_determine_the_position_and_end_of_a_tween(int passes, bool pingPong, float delay,
        string halfWay, float end)
    {
        var tween = Tween.LocalPosition(_object, new Vector3(10, 0, 0), 1).Ease(Easing.Linear).Delay(delay)
            .Repeat(passes, pingPong)
            .Then(() => _calls.Add("end"));
        Host.Run(0.5f);
        // Rounded to whole units, so small deviations in frame time do not matter. With a delay of
        // 0.5 the tween has not moved yet, without one it is at 5.
        Assert.Equal(halfWay, _object.Transform.LocalPosition.X.ToString("0"));
        // Stops 0.05 seconds before the end, and the next run goes 0.05 beyond it. For 3 passes
        // and a delay of 0.5 the end is at 3.5: the checks happen at 3.45 and 3.55. An even number
        // of ping-pong passes ends at the start, hence 0 for two passes and 10 for three.
        Host.Run(passes + delay - 0.55f);
        Assert.False(tween.IsDone);
        Host.Run(0.1f);
        Assert.True(tween.IsDone);
        Assert.Equal(end, _object.Transform.LocalPosition.X);
        Assert.Equal(["end"], _calls);
    }

    [Fact]
    public void Manual_tweens_only_move_in_manual_steps_and_override_other_changes()
    {
        var first = Tween.Position(_object, new Vector3(8, 0, 0), 1).Ease(Easing.Linear).Manual()
            .Then(() => _calls.Add("first"));
        Tween.Value(0, 1, 0.5f, _ => { }).Manual().Then(() => _calls.Add("second"));
        // As long as the first tween lasts, so it would have ended here if it followed the host's
        // time.
        Host.Run(1);
        Assert.False(first.IsRunning);
        TweenRunner.Current.StepManual(0.25f);
        Assert.Equal(2, _object.Transform.Position.X);
        // Simulates other code that moves the object after the tween did. The late step must write
        // the tweened value 2 (a quarter of 8) again without advancing the time.
        _object.Transform.Position = default;
        TweenRunner.Current.StepManualLate();
        Assert.Equal(2, _object.Transform.Position.X);
        // Ends both tweens in one step. The shorter one is expected to report first, although it
        // was started later.
        TweenRunner.Current.StepManual(5);
        Assert.Equal(["second", "first"], _calls);
        Assert.Equal(8, _object.Transform.Position.X);
    }

    [Fact]
    public void Tweens_of_an_object_can_be_stopped_by_name_paused_and_completed()
    {
        Tween.Position(_object, Vector3.One, 0.1f).Named("a").Then(() => _calls.Add("a"));
        var b = Tween.Scale(_object, new Vector3(3), 0.1f).Named("b").Then(() => _calls.Add("b"));
        // Has the same name as the first tween but another target, so it shows that StopAll and
        // PauseAll only affect the tweens of the given object.
        var other = Tween.Scale(new SceneObject("other"), new Vector3(3), 0.1f).Named("a");
        Tween.StopAll(_object, "a");
        Tween.PauseAll(_object);
        Host.Run(0.3f);
        Assert.True(other.IsDone);
        Assert.Empty(_calls);
        Assert.Equal(Vector3.Zero, _object.Transform.Position);
        // Completing works on a paused tween and jumps to its final scale. The second call must
        // not run the callback again.
        b.Complete();
        b.Complete();
        Assert.Equal(["b"], _calls);
        Assert.Equal(new Vector3(3), _object.Transform.LocalScale);
    }

    [Fact]
    public void Other_tweens_survive_destroyed_targets_faulty_callbacks_and_restarts()
    {
        var destroyed = new SceneObject("gone");
        Tween.Position(destroyed, Vector3.One, 0.1f).Then(() => _calls.Add("gone"));
        // The target is gone before the first frame, so its tween must end without running its
        // callback.
        EngineObject.DestroyNow(destroyed);
        // Throws when the value is delivered. The test expects exactly one log entry, so the tween
        // must not fail again in later frames.
        Tween.Value(0, 1, 0.1f, _ => throw new InvalidOperationException("on purpose"));
        // Starts a tween of the same property from within the end callback, while the runner is
        // still at work. Both take 0.1 seconds, so 0.3 is enough for the chain to reach 4.
        Tween.Scale(_object, new Vector3(2), 0.1f)
            .Then(() => Tween.Scale(_object, new Vector3(4), 0.1f).Then(_object, "Arrived", "text"));
        var receiver = _object.AddComponent<Receiver>();
        Host.Run(0.3f);
        Assert.Empty(_calls);
        Assert.Single(Logged, l => l.Text.Contains("on purpose"));
        Assert.Equal("text", receiver.ReceivedText);
        Assert.Equal(4, _object.Transform.LocalScale.X);
    }

    [Fact]
    public void A_path_passes_through_its_points_at_constant_speed()
    {
        var path = new Spline(Vector3.Zero, new Vector3(2, 3, 0), new Vector3(4, 0, 0));
        Assert.True(Vector3.Distance(new Vector3(2, 3, 0), path.At(0.5f)) < 0.01f);
        Assert.Equal(new Vector3(4, 0, 0), path.At(1));
        var distances = Enumerable.Range(1, 100)
            .Select(i => Vector3.Distance(path.At((i - 1) / 100f), path.At(i / 100f))).ToList();
        // Compares the longest and the shortest of 100 equal parameter steps. A plain curve
        // parameter would give uneven distances, so the ratio may be 1.2 at most.
        Assert.InRange(distances.Max() / distances.Min(), 1, 1.2);

        Tween.Path(_object, [Vector3.Zero, new Vector3(4, 0, 0)], 1, facesForward: true).Ease(Easing.Linear).Manual();
        TweenRunner.Current.StepManual(0.25f);
        Assert.Equal(new Vector3(1, 0, 0), _object.Transform.Position);
        Assert.True(_object.Transform.Forward.X > 0.999f);
    }

    [Fact]
    public void Full_turns_are_played_and_shaking_ends_where_it_began()
    {
        var angles = new List<float>();
        // Two full turns end in the orientation they began with, so only the angles in between
        // prove that they are played. Each step of 0.125 seconds adds 90 degrees.
        Tween.RotateBy(_object, new Vector3(0, 0, 720), 1).Ease(Easing.Linear).Manual();
        Tween.Shake(_object, new Vector3(5, 0, 0), 1).Manual();
        for (var i = 0; i < 8; i++)
        {
            TweenRunner.Current.StepManual(0.125f);
            // Rounds before taking the remainder, so that an angle such as 359.99 counts as 0.
            angles.Add(MathF.Round(_object.Transform.LocalEulerAngles.Z) % 360);
        }
        Assert.Equal([90, 180, 270, 0, 90, 180, 270, 0], angles);
        Assert.Equal(Vector3.Zero, _object.Transform.Position);
    }

    [Fact]
    public void Easings_run_from_0_to_1_and_ease_in_or_out_as_named()
    {
        foreach (var easing in Enum.GetValues<Easing>())
        {
            Assert.Equal((0, 1), (easing.Apply(0), easing.Apply(1)));
            // The curve must not jump.
            for (var t = 0f; t < 1; t += 0.001f)
                Assert.InRange(Math.Abs(easing.Apply(t + 0.001f) - easing.Apply(t)), 0, 0.03f);
            var middle = easing.Apply(0.5f);
            var name = easing.ToString();
            // Tested first because these names contain "In" as well.
            if (name.Contains("InOut"))
                Assert.Equal(0.5f, middle, 0.0001f);
            else if (easing != Easing.Linear)
                Assert.True(name.Contains("In") ? middle < 0.5f : middle > 0.5f, name);
        }
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        for (var i = 0; i < 50; i++)
        {
            Tween.Position(_object, Vector3.One, 100).Repeat(0, pingPong: true);
            new SceneObject("s").AddComponent<ScaleTween>().Repeat = TweenRepeat.PingPong;
        }
        // Lets the tweens start before measuring, since setting up may allocate. With a duration
        // of 100 seconds, none of the position tweens ends during the measurement.
        Host.Run(0.1f);
        var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        Host.Run(0.5f);
        Assert.Equal(allocatedBefore, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void A_routine_can_wait_for_a_tween()
    {
        _object.AddComponent<Receiver>().StartRoutine(Steps());
        Host.Run(0.1f);
        Assert.Empty(_calls);
        Host.Run(0.2f);
        Assert.Equal(["over"], _calls);

        IEnumerator Steps()
        {
            // The routine continues when the tween is over: it is still waiting after 0.1 seconds
            // and has finished after 0.3.
            yield return Tween.Scale(_object, Vector3.Zero, 0.2f);
            _calls.Add("over");
        }
    }

    private sealed class Receiver : Component
    {
        [NotInTemplate]
        public string? ReceivedText;

        /// <summary>
        /// Found by its name, which the test of faulty callbacks passes to Then as a string, so the
        /// two must be renamed together.
        /// </summary>
        [Callable]
        private void Arrived(string text) => ReceivedText = text;
    }
}
