namespace Movra.Game;

/// <summary>
/// A state of the whole game. It tells when it is entered and left, and shows the network's troubles.
/// </summary>
public abstract class GameState(string name, XSmartBehaviour owner) : IStateWithStepRoutine(name, owner)
{
    protected bool startOK;

    /// <summary>True once the state is ready; states that load first set it later.</summary>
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

    /// <summary>Offers to send a failed request again, or to quit when there is none.</summary>
    /// <param name="cfg">May hold the failed request as "req".</param>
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

    /// <summary>Goes back to where the player came from.</summary>
    public virtual void ReturnToLastUI() => UIOpenRecordMgr.instance.BackToLastUI();

    public enum LoginState
    {
        None = 0,
        Logining = 1,
    }
}
