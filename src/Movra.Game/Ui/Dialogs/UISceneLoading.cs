namespace Movra.Game;

/// <summary>Covers the screen while a scene loads after the start or the login.</summary>
[RequiresChild("loading_bar", typeof(XSmoothSlideBar))]
public class UISceneLoading : XUI
{
    private const int TipCount = 15;

    private XSmoothSlideBar? m_slider;
    private float m_tipInterval;
    private double m_lastTipTime;

    public UISceneLoading()
    {
        uiType = UI_TYPE.FULL_SCREEN;
        modal = MODAL_TYPE.MODAL;
    }

    public static void Show() => UIMgr.instance.ShowUI("SceneLoadingUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_slider?.SetTargetValue(0, false);
        UpdateTip();
    }

    public void UpdateTip()
    {
        m_lastTipTime = Time.Now;
        xLabel("LoadingTip").SetTextKey(
            "loding_tips" + GlobalManager.random.Next(1, TipCount + 1).ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Does nothing: the player can't leave the loading screen.</summary>
    public override void OnEscape()
    {
    }

    protected override void OnStart()
    {
        m_slider = FindWidget<XSmoothSlideBar>("loading_bar");
        m_tipInterval = ConfigManager.misc.GetInt("tip_refresh_interval", 5);
        base.OnStart();
    }

    protected override void OnRenderFrameUpdate()
    {
        m_slider?.SetTargetValue(LoadingMgr.instance.GetLoadProgress(), true);
        if (Time.Now - m_lastTipTime > m_tipInterval)
            ShowRandomTip();
    }

    /// <summary>Shows a random tip from <see cref="TipManager"/>, or a general one if it has none.</summary>
    private void ShowRandomTip()
    {
        UpdateTip();
        TipManager.instance!.Init();
        if (TipManager.instance.SelectOneTip() is { } tip)
            xLabel("LoadingTip").Text = Localization.NameValue(
                Localization.Get(tip.GetString("name")), ZubItemController.Describe(tip));
    }
}
