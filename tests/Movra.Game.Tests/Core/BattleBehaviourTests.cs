/*
 * Checks when a battle component's updates, delayed calls and error handling take effect, measured
 * in steps of the battle clock. RunSteps plays the part of the battle loop: it calls the
 * component's manual methods in a fixed order and then advances the clock by one frame. Probe
 * records its callbacks as text, so the tests can compare both their order and their frame
 * numbers. Two tests use the host's own frames instead, which start the component but leave the
 * battle clock at 0.
 */
namespace Movra.Game.Tests.Core;

public class BattleBehaviourTests : HostTest
{
    private readonly BattleTimeMgr _clock;
    private readonly Probe _probe;

    public BattleBehaviourTests()
    {
        _clock = new SceneObject("clock").AddComponent<BattleTimeMgr>();
        _probe = new SceneObject("unit").AddComponent<Probe>();
    }

    [Theory]
    [InlineData(1, 4)]
    [InlineData(2, 2)]
    public void Slow_updates_run_more_often_at_higher_battle_speed(float speed, int interval)
    {
        Host.Clock.Scale = speed;
        _probe.StartSmartUpdate();
        RunSteps(8);

        Assert.Equal(8 / interval, _probe.Calls.Count(call => call.StartsWith("smart", StringComparison.Ordinal)));
    }

    [Fact]
    public void Logic_runs_on_every_third_step_and_pauses_stop_the_clock()
    {
        // These steps are frames 0 to 2, the paused ones 3 to 5 and the last one 6. Logic is due
        // at 0, 3 and 6, and the pause swallows the one at 3. The probe's own time then lags
        // behind the clock by the three paused frames.
        RunSteps(3);
        _probe.Pause();
        RunSteps(3);
        _probe.Resume();
        RunSteps(1);

        Assert.Equal(["logic 0", "logic 6"], _probe.Calls);
        Assert.Equal(_clock.GetTime() - 3 * BattleTimeMgr.perFrameTime, _probe.GetTime(), 5);
    }

    [Fact]
    public void The_clock_stays_exact_in_a_city_that_is_open_for_weeks()
    {
        // One step is 1/30 s, so 60,000 steps at scale 1000 make about 2,000,000 s, or 23 days. A
        // float of that size moves in steps of 0.125 s, and adding 1/30 s to it would change
        // nothing. The 300 steps below must still add up to 10 s.
        Host.Clock.Scale = 1000;
        RunSteps(60_000);
        Host.Clock.Scale = 1;
        var oldTime = _clock.GetTime();
        RunSteps(300);
        Assert.Equal(10, _clock.GetTime() - oldTime, 0.2f);
    }

    [Theory]
    [InlineData(1, 13)]
    [InlineData(2, 12)]
    public void Delayed_call_runs_after_its_delay_in_battle_time(float speed, int expectedFrame)
    {
        // The delay starts at frame 10. At speed 1, 0.1 s takes 3 frames, which gives 13. At speed
        // 2 it takes 1.5 frames, rounded up to 2, which gives 12.
        RunSteps(10);
        Host.Clock.Scale = speed;
        var callFrames = new List<int>();
        _probe.DelayCall(0.1f, _ => callFrames.Add(_clock.frameCount));
        RunSteps(6);

        Assert.Equal([expectedFrame], callFrames);
    }

    [Fact]
    public void Failing_call_runs_once_and_does_not_stop_others()
    {
        var calls = new List<string>();
        _probe.NextFrame(_ => calls.Add("first"));
        _probe.NextFrame(_ =>
        {
            calls.Add("second");
            throw new InvalidOperationException();
        });
        _probe.CallOnTheFrameEnd(_ => throw new InvalidOperationException());
        _probe.CallOnTheFrameEnd(_ => calls.Add("end"));
        RunSteps(4);

        // The frame-end call comes first, then the next-frame calls, the latest registered first.
        // Two log entries after four steps show that neither failing call was repeated.
        Assert.Equal(["end", "second", "first"], calls);
        Assert.Equal(2, Logged.Count);
        Assert.True(_probe.Enabled);
    }

    [Fact]
    public void Component_that_fails_to_start_is_started_again()
    {
        _probe.FailsToStart = true;
        _probe.Start();
        _probe.FailsToStart = false;
        Host.RunFrame(0.01f);

        Assert.Equal(["start"], _probe.Calls);
    }

    [Fact]
    public void Component_with_automatic_updates_is_updated_in_every_frame()
    {
        _probe.isAutoUpdate = true;
        Host.RunFrame(0.01f);
        Host.RunFrame(0.01f);

        // Both entries say 0 because the host's frames do not advance the battle clock.
        Assert.Equal(["start", "logic 0", "logic 0"], _probe.Calls);
    }

    private void RunSteps(int count)
    {
        for (var i = 0; i < count; i++)
        {
            // The host is bypassed here, so the check for a disabled component has to be made by
            // hand.
            if (_probe.Enabled)
                _probe.ManualUpdate();
            _probe.ManualStartStepRoutine();
            _probe.ManualLateUpdate();
            _probe.ManualCallOnTheFrameEnd();
            // Comes last, so that the calls above see the number of steps completed before this
            // one, starting at 0.
            _clock.ManualUpdate();
        }
    }

    private sealed class Probe : XBattleSmartBehaviour
    {
        public readonly List<string> Calls = [];

        public bool FailsToStart { get; set; }

        protected override void OnStart()
        {
            if (FailsToStart)
                throw new InvalidOperationException();
            Calls.Add("start");
        }

        protected override void SmartUpdate() => Calls.Add("smart");

        protected override void OnLogicFrameUpdate() => Calls.Add($"logic {BattleTimeMgr.instance.frameCount}");
    }
}
