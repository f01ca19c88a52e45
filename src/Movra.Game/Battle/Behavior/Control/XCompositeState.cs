namespace Movra.Game;

/// <summary>
/// Runs several compatible states, such as a stun and a freeze, at the same time. Ends when the last of them has ended.
/// </summary>
public sealed class XCompositeState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private static readonly string[] s_allStates =
        ["_Dizzy", "_Nightmare", "_HitBack", "_HitFly", "_Frozen", "_Bounce"];

    private static readonly Dictionary<string, string[]> s_compatibleTable = new()
    {
        ["_Frozen"] = s_allStates,
        ["_Dizzy"] = s_allStates,
        ["_Nightmare"] = s_allStates,
        ["_HitBack"] = ["_Dizzy", "_Nightmare", "_HitBack", "_Frozen"],
        ["_HitFly"] = ["_Dizzy", "_Nightmare", "_HitFly", "_Frozen"],
        ["_Bounce"] = ["_Bounce", "_Nightmare", "_Dizzy", "_Frozen"],
    };

    private readonly List<XCompatibleState> m_states = [];

    public override string desc => string.Concat(m_states.Select(static subState => subState.name));

    public override CastPolicy CastingPolicy =>
        m_states.Exists(static subState => subState.CastingPolicy == CastPolicy.Interrupted)
        ? CastPolicy.Interrupted : CastPolicy.Paused;

    public static bool IsCompatible(string a, string b) =>
        s_compatibleTable.TryGetValue(a, out var compatible) && compatible.Contains(b);

    public int GetSubStateCount() => m_states.Count;

    public XCompatibleState? GetSubState(string name) => m_states.Find(subState => subState.name == "_" + name);

    public override bool IsTrackable() => m_states.TrueForAll(static subState => subState.IsTrackable());

    public override bool IsCanUseActivateSkill() =>
        m_states.TrueForAll(static subState => subState.IsCanUseActivateSkill());

    public override bool IsCanPauseAnimation() =>
        m_states.TrueForAll(static subState => subState.IsCanPauseAnimation());

    public override bool CanTransferTo(string new_state, JsonTree ps) =>
        new_state is "Happy" or "CombatOver" or "Death" or "Alert" or "Dizzy" or "HitBack" or "Frozen" or "Bounce";

    public override bool CanComposite(string new_state, JsonTree ps) =>
        m_states.TrueForAll(subState => IsCompatible(subState.name, "_" + new_state));

    public override void Start(JsonTree cfg)
    {
        // Passes no configuration to the base, because "cfg" belongs to the compatible state that is added next.
        base.Start(JsonTree.Empty);
        AddCompatibleState(cfg);
    }

    public override void End()
    {
        for (var i = m_states.Count - 1; i >= 0; i--)
            m_states[i].End();
        m_states.Clear();
        base.End();
    }

    public override void AddCompatibleState(JsonTree cfg)
    {
        var subState = m_behaviorCtrl.GetCompatibleState("_" + cfg.GetString("name"))!;
        if (m_states.Remove(subState))
            subState.End();
        cfg.SetObject("parent_state", this);
        // Adds the state before starting it, because a state that can't start ends all states in the list.
        m_states.Add(subState);
        subState.Start(cfg);
    }

    public override void RemoveCompatibleState(string name)
    {
        if (m_states.FindLast(subState => subState.name == name) is { } ended)
        {
            m_states.Remove(ended);
            ended.End();
        }

        if (m_states.Count == 0)
            Finish();
    }

    public override void OnLogicFrameUpdate() => UpdateAll(static subState => subState.OnLogicFrameUpdate());

    public override void OnSmartUpdate() => UpdateAll(static subState => subState.OnSmartUpdate());

    public override void AddSeconds(float sec) => m_states.ForEach(subState => subState.AddSeconds(sec));

    private void UpdateAll(Action<XCompatibleState> update)
    {
        for (var i = 0; i < m_states.Count;)
        {
            var current = m_states[i];
            update(current);
            if (i < m_states.Count && m_states[i] == current)
                i++;
        }
    }
}
