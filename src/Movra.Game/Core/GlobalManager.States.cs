namespace Movra.Game;

public sealed partial class GlobalManager
{
    public void GotoState(string name, JsonTree? cfg = null) => GotoState(name, false, cfg);

    /// <summary>Switches the game's state.</summary>
    /// <param name="restartState">Starts the state again when it is the current one.</param>
    public void GotoState(string name, bool restartState, JsonTree? cfg)
    {
        Log.Info("game goto state:" + name);
        m_fsm.GotoState(name, restartState, cfg: cfg);
    }

    /// <summary>As <see cref="GotoState(string, JsonTree)"/>; ends with the state once it is ready.</summary>
    public IEnumerator GotoStateAsync(string name, JsonTree? cfg = null)
    {
        GotoState(name, cfg);
        return CurrentStateReady();
    }

    /// <summary>Enters a battle state, again when it is the current one.</summary>
    /// <param name="ps">What the state needs; for regular battles "battle_context".</param>
    public void StartBattle(string type, JsonTree ps) => m_fsm.GotoState(type, restartSame: true, cfg: ps);

    public IEnumerator StartBattleAsync(string type, JsonTree ps)
    {
        StartBattle(type, ps);
        return CurrentStateReady();
    }

    /// <summary>Closes everything and ends the program.</summary>
    public void Quit()
    {
        Log.Info("quit.");
        UIMgr.instance.ResetAllUI();
        AppQuit();
        eventService.FireEvent("on_exit", JsonTree.Empty);
        StartRoutine(End());

        // Real time: a paused battle stops the game's.
        static IEnumerator End()
        {
            yield return Wait.RealSeconds(0.2f);
            GameHost.Current.Application.Quit();
        }
    }

    /// <summary>Asks the player whether to quit, unless a level is loading or a guide leads the player.</summary>
    /// <param name="cb">What to do instead of quitting.</param>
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

    /// <summary>From now on the client is quitting.</summary>
    public void AppQuit() => s_quittingHost = GameHost.Current;

    protected override void SmartUpdate() => Guard(static fsm => fsm.OnSmartUpdate());

    protected override void OnLogicFrameUpdate() => Guard(static fsm => fsm.OnLogicFrameUpdate());

    protected override void OnRenderFrameUpdate() => Guard(static fsm => fsm.OnRenderFrameUpdate());

    /// <summary>A fault in a state must not disable the root component: no state would ever run again.</summary>
    private void Guard(Action<FSM<GameState>> hook)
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

    private IEnumerator CurrentStateReady()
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
    /// After a long absence the server has forgotten the player: the client starts again. A fight would be lost, so it
    /// goes on.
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
