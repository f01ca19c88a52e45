namespace Movra.Game;

/// <summary>
/// Starts the client: downloads its configuration and content, offers a newer version and shows the servers' notice.
/// </summary>
public class UpdateState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    /// <summary>The progress of the startup, from 0 to 1.</summary>
    public static float progress => ResourceManager.progress;

    public static string update_desc => ResourceManager.loading_desc;

    private static JsonTree Status => ResourceManager.statusCfg;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_owner.StartRoutine(StartClient(retry: false));
    }

    internal static void GoToLogin() => GlobalManager.instance.GotoState("UserPlatformLogin", new JsonTree());

    private IEnumerator StartClient(bool retry)
    {
        var start = m_owner.StartStepRoutine<string>(ResourceManager.Startup(retry));
        yield return start.routineHandle;
        if (start.Value == "ok")
            CheckCoreUpdate(() => CheckIdentity(ShowNoticeOrLogin));
        else if (ResourceManager.m_loading_error.Length > 0)
        {
            Log.Info($"the start failed: {ResourceManager.m_loading_error}");
            OnLoadError($"{Localization.Get("s_network_exception_try_again")}\n{ResourceManager.m_loading_error}");
        }
        else if (start.Value != "NotReachable")
            OnNetworkError(JsonTree.Create("error", start.Value), null);
    }

    private void OnLoadError(string err_msg) =>
        UIMgr.instance.ShowMessageBox(err_msg, MessageBoxMode.CUSTOM, ["s_retry", "word_out"], answer =>
        {
            if (answer.GetInt("btnIndex") == 1)
                m_owner.StartRoutine(StartClient(retry: true));
            else
                GlobalManager.instance.Quit();
        });

    /// <summary>
    /// Continues if the client is up to date. Otherwise offers the update; if it is mandatory, the player can't
    /// continue without it.
    /// </summary>
    private static void CheckCoreUpdate(StdCallbackFunc continueCb)
    {
        if (VersionNo.StringToInt(Status.GetString("version")) <= VersionNo.core_version)
            continueCb();
        else if (Status.GetBool("force_update", true))
            UIMgr.instance.ShowOKMessageBox(Localization.Get("s_force_core_update_prompt"), OpenUpdatePage);
        else
            UIMgr.instance.ShowOKCancleCustomMessageBox(
                Localization.Get("s_core_update_prompt"), continueCb, OpenUpdatePage, Localization.Get("Maincity_43"),
                ["word_EG", "word_toUpdate"], ["btn_chengse", "btn_lvse"]);
    }

    /// <summary>
    /// Warns the player if the identity stored on this device is lost, because the server would then create a new lord.
    /// The player can quit and restore a backup first.
    /// </summary>
    private static void CheckIdentity(StdCallbackFunc continueCb)
    {
        if (!SecretStore.Current.HasLostData)
        {
            continueCb();
            return;
        }
        UIMgr.instance.ShowMessageBox("identity_lost", MessageBoxMode.CUSTOM,
            ["identity_lost_go_on", "word_out"], answer =>
            {
                if (answer.GetInt("btnIndex") == 1)
                    continueCb();
                else
                    GlobalManager.instance.Quit();
            });
    }

    private static void ShowNoticeOrLogin()
    {
        var status = Status.GetString("status", "ok");
        var notice = ResourceManager.notice;
        if (status != "ok")
            UINotice.Show(JsonTree.Create("title", notice.GetString("title"), "content", notice.GetString("content"),
                "status", status));
        else if (!notice.IsEmpty)
            UINotice.Show(notice);
        else
            GoToLogin();
    }

    internal static void OpenUpdatePage() => DeviceInfo.Current.OpenUrl(Status.GetString("url"));
}
