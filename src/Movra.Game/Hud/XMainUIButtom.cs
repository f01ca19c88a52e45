namespace Movra.Game;

/// <summary>
/// The bar along the bottom of the main screen, with entrances and the button that switches between the city and the
/// world map.
/// </summary>
public partial class XMainUIButtom : XUIBehaviour
{
    /// <summary>The value of "enterType" for a level that was entered from the world map.</summary>
    private const int FromWorld = 3;

    private int m_enterType;

    /// <summary>
    /// The time until which the world button ignores clicks, so that a double click doesn't switch back at once.
    /// </summary>
    private double m_worldBtnCD;

    private GuideController? m_guideCtrl;

    /// <summary>The main screen's mode; 0 before the bar is filled.</summary>
    [NotInTemplate]
    public int uiState { get; set; }

    public GuideController? guideCtrl =>
        m_guideCtrl != null ? m_guideCtrl : m_guideCtrl = Player?.FindGuideController();

    private static SceneObject? Player => GlobalManager.main_actor;

    private static FeatureController Features => Player!.GetFeatureController();

    private XList Entrances => xWidget<XList>("bottomList");

    private bool LeadsToWorld => uiState == UIMain.City || (uiState == UIMain.Level && m_enterType == FromWorld);

    private bool IsWorldLocked => uiState == UIMain.City && !Features.CheckFeatureIsUnlock("WORLD_MAP");

    /// <summary>Fills the bar for a mode of the main screen.</summary>
    /// <param name="enterType">How a level was entered: 3 from the world map.</param>
    public void UpdateBottomButton(int uiState, int enterType)
    {
        (this.uiState, m_enterType) = (uiState, enterType);
        var ids = Features.getCfgByType(uiState, UIdir.BOTTOM, false);
        Entrances.Resize(ids.Count);
        foreach (var (index, id) in ids.Index())
            Entrances[index].Object.Need<UIFunctionButton>().SetButton(id, UIdir.BOTTOM);
        UpdateWorldButton();
        UpdateButtonState();
        UpdateRedNum();
    }

    /// <summary>Updates the locks of all entrances.</summary>
    public void UpdateButtonState()
    {
        foreach (var entrance in Entrances)
            entrance.Object.Need<UIFunctionButton>().UpdateLock();
        xWidget<XLockMark>("World").isLocked = IsWorldLocked;
    }

    public void ShowArrowToTarget(XEvent e) => UIMain.ShowArrowBelow(Object, e);

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("World/Icon").SetListener(OnWorld);
        Player!.GetWorldController().SendMsgMassGroupReq();
        AddListeners();
        if (uiState != 0)
            UpdateBottomButton(uiState, m_enterType);
    }

    private void UpdateWorldButton()
    {
        var icon = LeadsToWorld ? "btn_shijie" : "btn_zhucheng";
        xButton("World/Icon").SetButtonSpriteName(icon);
        xWidget<UILocalizeSprite>("World/IconName").key = LeadsToWorld ? "word_WORLD_MAP" : "word_BACK";
    }

    private void OnWorld()
    {
        if (IsWorldLocked)
        {
            UIMgr.instance.ShowMessage(Features.GetUnlockTip("WORLD_MAP"));
            return;
        }
        if (Time.Now < m_worldBtnCD)
            return;
        m_worldBtnCD = Time.Now + 0.5f;
        if (LeadsToWorld)
        {
            MapAssets.Preload();
            UIMain.RunBehindClouds(static () => UIWorldMap.Show(null));
        }
        else
        {
            UIMain.ReturnToCity();
        }
    }
}
