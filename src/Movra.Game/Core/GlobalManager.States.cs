namespace Movra.Game;

public sealed partial class GlobalManager
{
    public void GotoState(string name, JsonTree? cfg = null) => GotoState(name, false, cfg);

    /// <summary>Switches the game to another state.</summary>
    /// <param name="restartState">Restarts the state if it is the current one.</param>
    public void GotoState(string name, bool restartState, JsonTree? cfg)
    {
        Log.Info("game goto state:" + name);
        m_fsm.GotoState(name, restartState, cfg: cfg);
    }

    /// <summary>
    /// Like <see cref="GotoState(string, JsonTree)"/>, but waits until the state is ready, then yields it.
    /// </summary>
    public IEnumerator GotoStateAsync(string name, JsonTree? cfg = null)
    {
        GotoState(name, cfg);
        return WaitUntilStateReady();
    }

    /// <summary>Enters a battle state, or restarts it if it is the current one.</summary>
    /// <param name="ps">The arguments of the state. Normal battles need "battle_context".</param>
    public void StartBattle(string type, JsonTree ps) => m_fsm.GotoState(type, restartSame: true, cfg: ps);

    public IEnumerator StartBattleAsync(string type, JsonTree ps)
    {
        StartBattle(type, ps);
        return WaitUntilStateReady();
    }

    /// <summary>Closes all screens and ends the program.</summary>
    public void Quit()
    {
        Log.Info("quit.");
        UIMgr.instance.ResetAllUI();
        AppQuit();
        eventService.FireEvent("on_exit", JsonTree.Empty);
        StartRoutine(End());

        // Waits in real time, because game time may be stopped.
        static IEnumerator End()
        {
            yield return Wait.RealSeconds(0.2f);
            GameHost.Current.Application.Quit();
        }
    }

    /// <summary>
    /// Asks the player whether to quit, except while a level is loading or the tutorial is guiding the player.
    /// </summary>
    /// <param name="cb">Called after the player has agreed, instead of quitting.</param>
    public void AskQuit(StdCallbackFunc? cb = null)
    {
        if (LoadingMgr.instance.isLoading || TaskController.isGuiding)
            return;
        UIMgr.instance.ShowOKCancelMessageBox("s_prompt_quit", cb ?? Confirmed, null);

        void Confirmed()
        {
            Log.Info("player askQuit");
            Quit();
        }
    }

    /// <summary>Marks the client as quitting.</summary>
    public void AppQuit() => s_quittingHost = GameHost.Current;

    protected override void SmartUpdate() => CallHook(static fsm => fsm.OnSmartUpdate());

    protected override void OnLogicFrameUpdate() => CallHook(static fsm => fsm.OnLogicFrameUpdate());

    protected override void OnRenderFrameUpdate() => CallHook(static fsm => fsm.OnRenderFrameUpdate());

    /// <summary>
    /// Calls a hook of the current state and reports exceptions. Otherwise they would disable this component, and no
    /// state would be updated any more.
    /// </summary>
    private void CallHook(Action<FSM<GameState>> hook)
    {
        try
        {
            hook(m_fsm);
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    private IEnumerator WaitUntilStateReady()
    {
        while (m_fsm.current is not { isStartOK: true })
            yield return null;
        yield return m_fsm.current;
    }

    private bool isFighting => currentBattleState is { name: not "City" };

    private void OnApplicationFocus(bool focus)
    {
        if (focus)
            OnFocusRegained();
        else
            OnFocusLost();
    }

    private void OnFocusLost()
    {
        XUtil.startQvtService();
        m_lostForceTime = Time.RealNow;
        if (isFighting
            && !ResourceManager.clientConfig.GetStringList("dev_servers").Contains(ResourceManager.serverUrl))
            UIBattlePause.Show();
    }

    /// <summary>
    /// Restarts the client after a long absence, because the server has ended the session by then. A battle isn't
    /// interrupted, because it would be lost.
    /// </summary>
    private void OnFocusRegained()
    {
        XUtil.stopService();
        if (m_lostForceTime <= 0 || isQuitting)
            return;
        var away = Time.RealNow - m_lostForceTime;
        if (away > ConfigManager.misc.GetInt("relogin_threshold") && !isFighting)
        {
            if (currentState is not (UpdateState or KuvUserPlatformLoginState))
                GotoState("Update", new JsonTree());
        }
        else if (main_actor != null)
        {
            main_actor.FindEventController()
                ?.FireEvent(CommonEventName.OnAppEnterForeground, JsonTree.Create("keepTime", away));
        }
    }
}
