namespace Movra.Game;

/// <summary>
/// A state of the whole game. Fires events when the state is entered and left, and shows network errors.
/// </summary>
public abstract class GameState(string name, XSmartBehaviour owner) : IStateWithStepRoutine(name, owner)
{
    protected bool startOK;

    /// <summary>Whether the state is ready. States that have to load something are only ready after loading.</summary>
    public bool isStartOK => startOK;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        GlobalManager.instance.eventService.FireEvent($"enter_{name}_state", JsonTree.Empty);
        startOK = true;
    }

    public override void End()
    {
        GlobalManager.instance.eventService.FireEvent($"leave_{name}_state", JsonTree.Empty);
        base.End();
    }

    /// <summary>
    /// Offers to send a failed request again. If there is no request, shows the error and then quits.
    /// </summary>
    /// <param name="cfg">May contain the failed request as "req".</param>
    public virtual void OnNetworkError(JsonTree cfg, StdCallbackFunc? handleOverCb)
    {
        if (cfg.GetSubJsonTree("req") is { } request)
            UIMgr.instance.ShowMessageBox("s_network_exception_try_again", MessageBoxMode.CUSTOM, ["s_retry"], _ =>
            {
                handleOverCb?.Invoke();
                GlobalManager.requestMgr.RetryRequest(request);
            });
        else
            UIMgr.instance.ShowOKMessageBox("s_error_www_timeout", () =>
            {
                Log.Info("s_error_www_timeout");
                GlobalManager.instance.Quit();
            });
    }

    public virtual void OnServerReturnError(string errorCode, JsonTree? resp) => UIMgr.instance.ShowMessage(errorCode);

    /// <summary>Returns to the screen that was open before the current one.</summary>
    public virtual void ReturnToLastUI() => UIOpenRecordMgr.instance.BackToLastUI();

    public enum LoginState
    {
        None = 0,
        Logining = 1,
    }
}
