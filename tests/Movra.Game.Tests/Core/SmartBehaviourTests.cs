namespace Movra.Game.Tests.Core;

public class SmartBehaviourTests : HostTest
{
    [Theory]
    [InlineData(0.1f, 0.03f, 4)]
    [InlineData(0.06f, 0.03f, 2)]
    [InlineData(0.02f, 0.03f, 1)]
    public void Slow_tick_runs_at_a_multiple_of_the_fixed_step(float wait, float step, int interval)
    {
        Host.Clock.FixedStep = step;
        var probe = Add<Probe>();
        probe.Begin(wait);

        RunFrames(12, step);

        Assert.Equal(12 / interval, probe.Count("smart"));
    }

    [Fact]
    public void Paused_component_ticks_on_the_first_step_after_resuming()
    {
        Host.Clock.FixedStep = 0.03f;
        var probe = Add<Probe>();
        RunFrames(1, 0.03f);
        probe.Begin(0.1f);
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
    public void Fault_in_a_hook_is_reported_and_disables_the_component()
    {
        var probe = Add<Probe>();
        probe.FailOn = "render 3";
        RunFrames(6);

        Assert.False(probe.Enabled);
        Assert.Equal(0, probe.Count("logic"));
        Assert.Single(Logged, line => line.Kind == LogKind.Exception);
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
    public void Fault_in_a_delayed_call_names_its_source(string source, string expected)
    {
        var probe = Add<Probe>();
        probe.DelayCall(0.1f, _ => throw new FormatException(), source);
        Host.Run(0.2f);

        Assert.True(probe.Enabled);
        Assert.Contains(Logged, line => line.Kind == LogKind.Exception && line.Text.Contains(expected));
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

        public string FailOn { get; set; } = "";

        public int Count(string hook) => Calls.Count(call => call.StartsWith(hook, StringComparison.Ordinal));

        public void Begin(float wait)
        {
            m_waitInterval = wait;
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
            if (call == FailOn)
                throw new InvalidOperationException(call);
            Calls.Add(call);
        }
    }
}
