namespace Movra.Game;

/// <summary>Shows the progress of downloading missing content.</summary>
public class UIUpdateRes : XUI
{
    private const int FramesBetweenUpdates = 10;

    private XSmoothSlideBar m_slider = null!;
    private int m_frameCount;

    public UIUpdateRes() => modal = MODAL_TYPE.MODAL;

    private static AssetBundleManager Bundles => AssetBundleManager.instance;

    public static void Show()
    {
        if (GlobalManager.instance.currentState is not UpdateState)
            UIMgr.instance.ShowUI("UpdateResource");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
        ShowProgress();
        Bundles.DumpBundleInfo();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_slider = xWidget<XSmoothSlideBar>("progress");
        xLabel("desc").SetTextKey("s_update_res_desc");
        xButton("ok").SetListener(UpdateUI);
        xButton("back").SetListener(Back);
        xButton("close").SetListener(Close);
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (++m_frameCount >= FramesBetweenUpdates)
        {
            m_frameCount = 0;
            if (ShowProgress())
                CloseUI();
        }
        if (Object.GetComponent<Panel>() is { } panel && UIMgr.GetPanelMaxDepth(UIMgr.desktopRoot, panel) is var top
            && panel.Depth < top)
            panel.Depth = top + 1;
    }

    private void UpdateUI()
    {
        m_slider.SetTargetValue(0);
        xSubObject("ok").SetActive(false);
        xSubObject("back").SetActive(false);
        xSubObject("close").SetActive(true);
    }

    /// <returns>Whether everything has been downloaded.</returns>
    private bool ShowProgress()
    {
        var (all, loaded) = (Bundles.GetAllBundleSize(), Bundles.GetLoadedBundleSize());
        xLabel("num").Text = $"{XUtil.FormatBytes(loaded)}/{XUtil.FormatBytes(all)}";
        var fraction = all > 0 ? (float)loaded / all : 1;
        m_slider.SetTargetValue(fraction, fraction > 0.01f);
        return loaded >= all;
    }

    private void Back()
    {
        if (GlobalManager.instance.currentState is CtoCityState)
            CloseUI();
        else
            CityMgr.instance.EnterCity();
        Bundles.ClearWaitBundles();
    }

    private void Close()
    {
        CloseUI();
        Bundles.ClearWaitBundles();
    }
}
