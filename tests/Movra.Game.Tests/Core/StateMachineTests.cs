namespace Movra.Game.Tests.Core;

public class StateMachineTests : HostTest
{
    private readonly List<string> _calls = [];
    private readonly FSM<Probe> _machine = new();

    public StateMachineTests()
    {
        new SceneObject("clock").AddComponent<BattleTimeMgr>();
        foreach (var name in new[] { "a", "b", "home" })
            _machine.AddState(new Probe(name, _calls));
        _machine.GotoState("a");
        _calls.Clear();
    }

    [Fact]
    public void Switching_ends_one_state_and_starts_the_other()
    {
        Assert.True(_machine.GotoState("b", cfg: JsonTree.Create("level", 3)));
        Assert.Equal(["a end", "b start 3"], _calls);
        Assert.Equal("a", _machine.preState!.name);

        Assert.False(_machine.GotoState("b"));
        Assert.True(_machine.GotoState("b", restartSame: true));
        Assert.Equal(["a end", "b start 3", "b end", "b start 0"], _calls);
    }

    [Fact]
    public void Unknown_state_leads_to_the_default_state()
    {
        Assert.False(_machine.GotoState("nowhere"));
        Assert.Contains(Logged, line => line.Text.Contains("fail to find state nowhere"));

        _machine.SetDefaultState("home");
        Assert.True(_machine.GotoState("nowhere"));
        Assert.True(_machine.IsCurrentState("home"));
    }

    [Fact]
    public void State_can_refuse_to_end_or_can_include_another_state()
    {
        _machine.current!.RefusedState = "b";
        Assert.False(_machine.GotoState("b"));
        Assert.True(_machine.IsCurrentState("a"));
        Assert.True(_machine.GotoState("b", cfg: JsonTree.Create("force", true)));

        _machine.current!.IncludedState = "a";
        _calls.Clear();
        Assert.True(_machine.GotoState("a"));
        Assert.True(_machine.IsCurrentState("b"));
        Assert.Equal(["b includes a"], _calls);
    }

    [Fact]
    public void Paused_state_is_resumed_without_a_restart()
    {
        _machine.GotoState("b", pauseCurrent: true);
        Assert.Equal("a", _machine.GetLastState());
        _machine.ResumeLastState();

        Assert.Equal(["b start 0", "b end"], _calls);
        Assert.Equal(IState.STATE.START, _machine.current!.state);

        _machine.PauseCurrentState();
        _calls.Clear();
        _machine.OnSmartUpdate();
        _machine.OnRenderFrameUpdate();
        Assert.Equal(["a paused tick"], _calls);
    }

    private sealed class Probe(string name, List<string> calls) : IState(name)
    {
        public string RefusedState { get; set; } = "";

        public string IncludedState { get; set; } = "";

        public override void Start(JsonTree cfg)
        {
            base.Start(cfg);
            calls.Add($"{name} start {cfg.GetInt("level")}");
        }

        public override void End()
        {
            base.End();
            calls.Add($"{name} end");
        }

        public override bool CanTransferTo(string new_state, JsonTree ps) => new_state != RefusedState;

        public override bool CanComposite(string new_state, JsonTree ps) => new_state == IncludedState;

        public override void AddCompatibleState(JsonTree cfg) => calls.Add($"{name} includes {cfg.GetString("name")}");

        public override void OnSmartUpdate() => calls.Add($"{name} tick");

        public override void OnSmartUpdateIngorePause() => calls.Add($"{name} paused tick");

        public override void OnRenderFrameUpdate() => calls.Add($"{name} frame");
    }
}
