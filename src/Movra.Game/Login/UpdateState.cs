namespace Movra.Game;

/// <summary>Starts the client up: configuration, updates and the notice.</summary>
public class UpdateState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_owner.StartRoutine(StartServer(retry: false));
    }

    private IEnumerator StartServer(bool retry)
    {
        var start = m_owner.StartStepRoutine<string>(ResourceManager.Startup(retry));
        yield return start.routineHandle;
        if (start.Value == "ok")
            GlobalManager.instance.GotoState("UserPlatformLogin", new JsonTree());
        else if (ResourceManager.m_loading_error.Length > 0)
            OnLoadError($"{Localization.Get("s_network_exception_try_again")}\n{ResourceManager.m_loading_error}");
        else if (start.Value != "NotReachable")
            OnNetworkError(JsonTree.Create("error", start.Value), null);
    }

    private void OnLoadError(string err_msg) => UIMgr.instance.ShowMessageBox(err_msg, MessageBoxMode.CUSTOM, ["s_retry", "word_out"], answer =>
    {
        if (answer.GetInt("btnIndex") == 1)
            m_owner.StartRoutine(StartServer(retry: true));
        else
            GlobalManager.instance.Quit();
    });
}
