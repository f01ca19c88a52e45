namespace Movra.Game;

/// <summary>
/// A state machine with named states, one of which is current. The current state can be paused and put on a stack, and
/// resumed later.
/// </summary>
public sealed class FSM<T> : IEnumerable<KeyValuePair<string, T>> where T : IState
{
    private static readonly JsonTree NULL_CFG = new();

    private readonly Dictionary<string, T> m_stateTable = [];
    private readonly Stack<T> m_stateStack = new();
    private T? m_defState;

    public T? current { get; private set; }

    /// <summary>The state that was requested last. The current state may have refused the change.</summary>
    public T? nextState { get; private set; }

    /// <summary>The state that was current when <see cref="nextState"/> was requested.</summary>
    public T? preState { get; private set; }

    public void AddState(T state) => m_stateTable.Add(state.name, state);

    /// <summary>Sets the state that is entered if an unknown state is requested.</summary>
    public void SetDefaultState(string name)
    {
        if (m_stateTable.TryGetValue(name, out var state))
            m_defState = state;
    }

    public bool HaveState(string name) => m_stateTable.ContainsKey(name);

    public T? GetState(string name) => m_stateTable.GetValueOrDefault(name);

    public bool IsCurrentState(string name) => current?.name == name;

    /// <summary>
    /// Switches to another state. The current state may refuse this, unless the configuration contains <c>"force"</c>.
    /// </summary>
    /// <param name="restartSame">Whether to restart the state if it is already the current one.</param>
    /// <param name="pauseCurrent">Whether to pause the current state instead of ending it, so that <see
    /// cref="ResumeLastState"/> can return to it.</param>
    public bool GotoState(string name, bool restartSame = false, bool pauseCurrent = false, JsonTree? cfg = null)
    {
        if (GlobalManager.isQuitting)
            return false;
        if (current?.name == name && !restartSame)
            return false;
        if (!m_stateTable.TryGetValue(name, out var target))
        {
            if (m_defState is { } fallback)
                return GotoState(fallback.name);
            GlobalManager.LogException(new KeyNotFoundException("fail to find state " + name));
            return false;
        }
        if (cfg is null)
        {
            cfg = JsonTree.AllocateJsonTree();
            cfg.SetBool("auto_free", true);
        }
        cfg.SetString("name", name);
        if (current?.name == name)
        {
            current.Restart(cfg);
            return true;
        }
        nextState = target;
        if (current is { } previous)
        {
            preState = previous;
            if (pauseCurrent)
            {
                PushCurrentState();
            }
            else
            {
                if (!previous.CanTransferTo(name, cfg) && !cfg.GetBool("force"))
                    return false;
                if (previous.CanComposite(name, cfg))
                {
                    previous.AddCompatibleState(cfg);
                    return true;
                }
                previous.End();
            }
        }
        current = target;
        target.Start(cfg);
        return true;
    }

    /// <summary>Returns to the state that was paused last, or starts the default state.</summary>
    public void ResumeLastState()
    {
        if (m_stateStack.TryPop(out var last))
        {
            current?.End();
            current = last;
            last.Resume();
        }
        else if (m_defState is { } fallback)
        {
            current?.End();
            current = fallback;
            fallback.Start(NULL_CFG);
        }
    }

    public void PauseCurrentState() => current?.Pause();

    public void ResumeCurrentState() => current?.Resume();

    public void PushCurrentState()
    {
        if (current is not { } state)
            return;
        state.Pause();
        m_stateStack.Push(state);
    }

    /// <summary>Removes a state from the stack of paused states.</summary>
    public void RemovePaused(T? state)
    {
        var remaining = m_stateStack.Where(paused => paused != state).Reverse().ToList();
        m_stateStack.Clear();
        remaining.ForEach(m_stateStack.Push);
    }

    /// <summary>Returns the name of the state that <see cref="ResumeLastState"/> would enter.</summary>
    public string GetLastState() => (m_stateStack.TryPeek(out var last) ? last : m_defState)?.name ?? "";

    public void OnSmartUpdate()
    {
        UnpausedState?.OnSmartUpdate();
        current?.OnSmartUpdateIngorePause();
    }

    public void OnLogicFrameUpdate() => UnpausedState?.OnLogicFrameUpdate();

    public void OnRenderFrameUpdate() => UnpausedState?.OnRenderFrameUpdate();

    public void OnLateLogicFrameUpdate() => UnpausedState?.OnLateLogicFrameUpdate();

    public void OnLateRenderFrameUpdate() => UnpausedState?.OnLateRenderFrameUpdate();

    public void OnEvent(XEvent e) => current?.OnEvent(e);

    public IEnumerator<KeyValuePair<string, T>> GetEnumerator() => m_stateTable.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private T? UnpausedState => current is { } state && !state.IsPause() ? state : null;
}
