namespace Movra.Game;

public sealed partial class GlobalManager
{
    public void GotoState(string name, JsonTree? cfg = null) => GotoState(name, false, cfg);

    /// <summary>Switches the game to another state.</summary>
    /// <param name="restartState">Whether to restart the state if it is already the current one.</param>
    public void GotoState(string name, bool restartState, JsonTree? cfg)
    {
        Log.Info("game goto state:" + name);
        m_fsm.GotoState(name, restartState, cfg: cfg);
    }

    /// <summary>
    /// Switches the game to another state. Returns a coroutine that waits until the state is ready and then yields the
    /// state.
    /// </summary>
    public IEnumerator GotoStateAsync(string name, JsonTree? cfg = null)
    {
        GotoState(name, cfg);
        return WaitUntilStateReady();
    }

    /// <summary>Enters a battle state, or restarts it if it is the current one.</summary>
    /// <param name="arguments">The arguments of the state. Normal battles need "battle_context".</param>
    public void StartBattle(string stateName, JsonTree arguments) =>
        m_fsm.GotoState(stateName, restartSame: true, cfg: arguments);

    public IEnumerator StartBattleAsync(string stateName, JsonTree arguments)
    {
        StartBattle(stateName, arguments);
        return WaitUntilStateReady();
    }

    /// <summary>Closes all screens and ends the program.</summary>
    public void Quit()
    {
        Log.Info("quit.");
        UIMgr.instance.ResetAllUI();
        AppQuit();
        eventService.FireEvent("on_exit", JsonTree.Empty);
        StartRoutine(QuitAfterDelay());

        // Waits in real time, because game time may be stopped.
        static IEnumerator QuitAfterDelay()
        {
            yield return Wait.RealSeconds(0.2f);
            GameHost.Current.Application.Quit();
        }
    }

    /// <summary>
    /// Asks the player whether to quit. Does nothing while a scene is loading or the tutorial is guiding the player.
    /// </summary>
    /// <param name="cb">Called when the player has agreed. If null, the program quits.</param>
    public void AskQuit(StdCallbackFunc? cb = null)
    {
        if (LoadingMgr.instance.isLoading || TaskController.isGuiding)
            return;
        UIMgr.instance.ShowOKCancelMessageBox("s_prompt_quit", cb ?? QuitNow, null);

        void QuitNow()
        {
            Log.Info("player askQuit");
            Quit();
        }
    }

    /// <summary>Marks the client as quitting.</summary>
    public void AppQuit() => s_quittingHost = GameHost.Current;

    protected override void SmartUpdate() => CallStateMethod(static fsm => fsm.OnSmartUpdate());

    protected override void OnLogicFrameUpdate() => CallStateMethod(static fsm => fsm.OnLogicFrameUpdate());

    protected override void OnRenderFrameUpdate() => CallStateMethod(static fsm => fsm.OnRenderFrameUpdate());

    /// <summary>
    /// Calls an update method of the current state and reports exceptions. An unhandled exception would disable this
    /// component, and no state would be updated any more.
    /// </summary>
    private void CallStateMethod(Action<FSM<GameState>> method)
    {
        try
        {
            method(m_fsm);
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

    private bool isInBattle => currentBattleState is { name: not "City" };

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
        m_focusLostTime = Time.RealNow;
        if (isInBattle
            && !ResourceManager.clientConfig.GetStringList("dev_servers").Contains(ResourceManager.serverUrl))
            UIBattlePause.Show();
    }

    /// <summary>
    /// Restarts the client if the player was away for long, because the server has ended the session by then. During a
    /// battle or after a short absence, only fires an event.
    /// </summary>
    private void OnFocusRegained()
    {
        XUtil.stopService();
        if (m_focusLostTime <= 0 || isQuitting)
            return;
        var secondsAway = Time.RealNow - m_focusLostTime;
        if (secondsAway > ConfigManager.misc.GetInt("relogin_threshold") && !isInBattle)
        {
            if (currentState is not (UpdateState or KuvUserPlatformLoginState))
                GotoState("Update", new JsonTree());
        }
        else if (main_actor != null)
        {
            main_actor.FindEventController()
                ?.FireEvent(CommonEventName.OnAppEnterForeground, JsonTree.Create("keepTime", secondsAway));
        }
    }
}
