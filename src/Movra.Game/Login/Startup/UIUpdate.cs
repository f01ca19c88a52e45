namespace Movra.Game;

/// <summary>Shows the progress of the startup and the login, with changing tips.</summary>
[RequiresChild("update_area")]
[RequiresChild("horseWidget")]
public class UIUpdate : XUI
{
    private const int m_switchTipInterval = 10;
    private const float StartupShare = 0.6f;

    private ProgressBar m_slider = null!;
    private Label m_value = null!;
    private Label m_updateDesc = null!;
    private Label m_serverDesc = null!;
    private int m_currentTipIndex = -1;
    private double m_nextSwitchTipTime;

    public UIUpdate() => uiType = UI_TYPE.FULL_SCREEN;

    /// <summary>The progress of the last login in percent. Reports of failed logins include it.</summary>
    public static float curCode { get; private set; }

    public static string curCodeText => FormatPercent(curCode / 100);

    public static void Show() => UIMgr.instance.ShowUI("UpdateUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateLogo();
        TitleScenery.Show();
        m_slider.Value = 0;
        xLabel("core_version").Text = VersionNo.core_version_string;
        ShowTip();
    }

    public override void OnEscape() => GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());

    /// <summary>
    /// Returns the position of the progress bar, from 0 to 1, while an action of the login is being sent.
    /// </summary>
    /// <param name="urlIndex">The index of the server URL in use.</param>
    /// <param name="attempts">The number of times the action has been sent.</param>
    internal static float GetLoginProgress(string action, int urlIndex, int attempts) => action switch
    {
        "IndexAction.index" => 0.7f + 0.01f * urlIndex + 0.001f * attempts,
        "IndexAction.run" => 0.73f + 0.001f * attempts,
        "CombienAction.run" => 0.75f + 0.001f * attempts,
        _ => 0,
    };

    protected override void OnStart()
    {
        base.OnStart();
        m_slider = xWidget<ProgressBar>("progress");
        m_value = xLabel("progress_value");
        m_updateDesc = xLabel("update_desc");
        m_serverDesc = xLabel("serverDesc");
        GlobalManager.instance.eventService.SetEventListener(CommonEventName.ShowUpdateUIProgress, this, e =>
        {
            var shown = e.ps.GetBool("isShow");
            FindChild("update_area")?.SetActive(shown);
            FindChild("horseWidget")?.SetActive(shown);
        });
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        UpdateLogo();
        switch (GlobalManager.instance.currentState)
        {
            case UpdateState:
                ShowStartupProgress();
                break;
            case KuvUserPlatformLoginState:
                ShowLoginProgress();
                break;
        }
        if (Time.Now > m_nextSwitchTipTime)
            ShowTip();
    }

    /// <summary>Hides the logo while LogoUI is open, because that screen shows the logo too.</summary>
    private void UpdateLogo() => FindChild("logo")?.SetActive(!UIMgr.instance.IsUIActive("LogoUI"));

    private static string FormatPercent(float fraction) =>
        (fraction * 100).ToString("0.#", CultureInfo.InvariantCulture);

    private void ShowStartupProgress()
    {
        var value = UpdateState.progress * StartupShare;
        m_slider.Value = value;
        m_value.Text = $"{(int)(value * 100)}%";
        m_updateDesc.Text = ResourceManager.curStartStage is WaitForLoadZipAsset bundle
            ? string.Create(CultureInfo.InvariantCulture,
                $"{UpdateState.update_desc} ({bundle.resName} {bundle.progress * 100:0.00}%)")
            : UpdateState.update_desc;
    }

    private void ShowLoginProgress()
    {
        var (stepName, attemptCount, progress) = ("", 1, 0f);
        if (ZubSocketController.isStartTcp)
        {
            var attempts = GlobalManager.main_actor is { IsDestroyed: false } actor
                ? actor.GetComponent<ZubSocketController>()?.connectTimes ?? 0
                : 0;
            stepName = "socket login";
            attemptCount = attempts;
            progress = 0.76f + 0.001f * attempts;
        }
        else if (ZubBridge.instance.curReq is { } request)
        {
            stepName = request.GetString("url");
            attemptCount = request.GetInt("retry_count") + 1;
            progress = GetLoginProgress(stepName, ResourceManager.serverUrlIndex, attemptCount);
        }
        // The bar never moves back.
        var value = Math.Max(m_slider.Value, progress);
        m_slider.Value = value;
        curCode = value * 100;
        m_value.Text = FormatPercent(value) + "%";
        m_serverDesc.Text = stepName;
        m_updateDesc.Text = $"{Localization.Get("system_server_connecting")} ({attemptCount})";
    }

    private void ShowTip()
    {
        m_nextSwitchTipTime = Time.Now + m_switchTipInterval;
        var next = GlobalManager.random.Next(1, 4);
        m_currentTipIndex = next == m_currentTipIndex ? next + 1 : next;
        xLabel("tipDesc").SetTextKey("loading_slogan_" + m_currentTipIndex.ToString(CultureInfo.InvariantCulture));
    }
}
