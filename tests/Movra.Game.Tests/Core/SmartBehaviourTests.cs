namespace Movra.Game.Tests.Core;

public class SmartBehaviourTests : HostTest
{
    [Theory]
    [InlineData(0.1f, 0.03f, 4)]
    [InlineData(0.06f, 0.03f, 2)]
    [InlineData(0.02f, 0.03f, 1)]
    public void Slow_updates_run_at_a_multiple_of_the_fixed_step(float waitSeconds, float fixedStep, int interval)
    {
        Host.Clock.FixedStep = fixedStep;
        var probe = Add<Probe>();
        probe.StartSlowUpdates(waitSeconds);

        RunFrames(12, fixedStep);

        Assert.Equal(12 / interval, probe.Count("smart"));
    }

    [Fact]
    public void Paused_component_is_updated_on_the_first_step_after_resuming()
    {
        Host.Clock.FixedStep = 0.03f;
        var probe = Add<Probe>();
        RunFrames(1, 0.03f);
        probe.StartSlowUpdates(0.1f);
        probe.Calls.Clear();
        probe.Pause();
        RunFrames(9, 0.03f);
        Assert.Empty(probe.Calls);

        probe.Resume();
        RunFrames(1, 0.03f);
        Assert.Equal(1, probe.Count("smart"));
    }

    [Fact]
    public void Logic_runs_on_every_third_frame_after_the_rendering_hook()
    {
        var probe = Add<Probe>();
        RunFrames(4);

        Assert.Equal(["render 1", "late render 1", "render 2", "late render 2", "render 3", "logic 3", "late render 3",
            "late logic 3",
            "render 4", "late render 4"], probe.Calls);
    }

    [Fact]
    public void Exception_in_a_hook_is_logged_and_disables_the_component()
    {
        var probe = Add<Probe>();
        probe.FailingCall = "render 3";
        RunFrames(6);

        Assert.False(probe.Enabled);
        Assert.Equal(0, probe.Count("logic"));
        Assert.Single(Logged, line => line.Kind == LogSeverity.Exception);
    }

    [Fact]
    public void Only_the_first_call_with_the_same_name_runs_in_a_frame()
    {
        var probe = Add<Probe>();
        var calls = new List<string>();
        RunFrames(1);
        foreach (var text in new[] { "a", "b", "c" })
            probe.NextFrameOnce("UpdateUI", _ => calls.Add(text + Host.Clock.Frame));
        RunFrames(1);
        Assert.Equal(["a2"], calls);

        probe.NextFrameOnce("UpdateUI", _ => calls.Add("d" + Host.Clock.Frame));
        RunFrames(2);
        Assert.Equal(["a2", "d3"], calls);
    }

    [Theory]
    [InlineData("shop ", "shop System.FormatException")]
    [InlineData("", "errSources is nullSystem.FormatException")]
    public void Exception_in_a_delayed_call_is_logged_with_its_source(string source, string expected)
    {
        var probe = Add<Probe>();
        probe.DelayCall(0.1f, _ => throw new FormatException(), source);
        Host.Run(0.2f);

        Assert.True(probe.Enabled);
        Assert.Contains(Logged, line => line.Kind == LogSeverity.Exception && line.Text.Contains(expected));
    }

    [Fact]
    public void Destroyed_component_is_not_called_again_in_the_same_frame()
    {
        var probe = Add<Probe>();
        var called = false;
        probe.DelayCall(0.1f, _ => EngineObject.Destroy(probe.Object));
        probe.DelayCall(0.1f, _ => called = true);
        Host.Run(0.2f);

        Assert.False(called);
    }

    private void RunFrames(int count, float seconds = 1 / 60f)
    {
        for (var i = 0; i < count; i++)
            Host.RunFrame(seconds);
    }

    private static T Add<T>() where T : Component, new() => new SceneObject("probe").AddComponent<T>();

    private sealed class Probe : XSmartBehaviour
    {
        public readonly List<string> Calls = [];

        public string FailingCall { get; set; } = "";

        public int Count(string hook) => Calls.Count(call => call.StartsWith(hook, StringComparison.Ordinal));

        public void StartSlowUpdates(float waitSeconds)
        {
            m_waitInterval = waitSeconds;
            StartSmartUpdate();
        }

        protected override void SmartUpdate() => Record("smart");

        protected override void OnRenderFrameUpdate() => Record("render");

        protected override void OnLogicFrameUpdate() => Record("logic");

        protected override void OnLateRenderFrameUpdate() => Record("late render");

        protected override void OnLateLogicFrameUpdate() => Record("late logic");

        private void Record(string hook)
        {
            var call = $"{hook} {Time.Frame}";
            if (call == FailingCall)
                throw new InvalidOperationException(call);
            Calls.Add(call);
        }
    }
}
