namespace Movra.Game;

/// <summary>
/// Saves power by lowering the frame rate, except during battles, tutorial dialogs and drags of the world map. Only
/// works if the player has turned the automatic frame rate on.
/// </summary>
public sealed class BatteryMgr : XSmartBehaviour
{
    private const int m_idleFps = 15;
    private int m_maxFps = 30;

    public static BatteryMgr instance { get; private set; } = null!;

    /// <summary>Applies the frame rate and the length of a fixed step from the configuration.</summary>
    public void LateInit()
    {
        m_maxFps = ConfigManager.misc.GetInt("max_frame_rate", 30);
        SetFrameRate(m_maxFps);
        GlobalManager.instance.eventService.SetEventListener("enter_City_state", this, OnEnterCity);
        Time.FixedStep = ConfigManager.misc.GetFloat("fixed_interval", 0.03f);
        Log.Info("fixed delta time " + Time.FixedStep.ToString(CultureInfo.InvariantCulture));
    }

    public void SetFrameRate(int fps)
    {
        if (!OtherManager.getInstance().IsAutoFps())
            return;
        GameHost.Current.Application.TargetFrameRate = fps;
        Log.Info($"#set# fps :{fps}");
    }

    public void StartHighPerfMode() => SetFrameRate(m_maxFps);

    public void StartLowPerfMode() => SetFrameRate(m_idleFps);

    public void OnBattleStart() => StartHighPerfMode();

    public void OnBattleResume() => StartHighPerfMode();

    public void OnBattlePause()
    {
        if (GlobalManager.instance.currentBattleState?.name == "City")
            StartLowPerfMode();
    }

    public void OnBattleEnd() => StartLowPerfMode();

    public void OnShowGuideDialog(bool shown)
    {
        if (shown)
            StartHighPerfMode();
        else if (!GlobalManager.instance.isBattleStart)
            StartLowPerfMode();
    }

    public void OnWorldMapDragStart() => StartHighPerfMode();

    public void OnWorldMapDragEnd() => StartLowPerfMode();

    protected override void OnCreated() => instance = this;

    private void OnEnterCity(XEvent e) => StartLowPerfMode();
}
