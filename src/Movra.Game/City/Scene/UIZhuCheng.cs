namespace Movra.Game;

/// <summary>
/// Contains the signs above the city's buildings, such as names and bubbles. Each building slot has an element of its
/// own on this screen.
/// </summary>
[UsesTemplate("signs/level_tip")]
public sealed class UIZhuCheng : XUI
{
    public const string Screen = "ZhuChengUI";

    private SceneObject? m_city;

    public UIZhuCheng()
    {
        m_clickThrough = true;
        m_autoBringFront = false;
    }

    /// <summary>Whether buildings show their names, which they do only while the camera is near.</summary>
    public static bool ShowsNames =>
        GlobalManager.mainCamera is { } camera && camera.Object.GetComponent<CityCamera>() is { IsNear: true };

    private SceneObject Elements => xSubObject("building");

    /// <param name="needUpdateMap">Has no effect: the islands are always updated.</param>
    public static void Show(bool needUpdateMap) =>
        UIMgr.instance.ShowUI(Screen, JsonTree.Create("needUpdateMap", needUpdateMap));

    public static void ShowBuildingUI() => Current()?.SetUIAlpha(true);

    public static void HideBuildingUI() => Current()?.SetUIAlpha(false);

    /// <summary>Returns the element that contains a slot's signs, or null while the screen is closed.</summary>
    public static SceneObject? FindSlotSigns(string slotId) => Current()?.Elements.Find(slotId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        if (GameHost.Current.Scenes.Find("City") is not { } city)
        {
            Log.Error("error UIZhuCheng City is null");
            return;
        }
        if (city != m_city)
            CreateElements(m_city = city);
        city.GetComponent<CTOMapController>()?.UpdateMapView();
        UpdateBuildingUI();
        GlobalManager.main_actor!.GetMainActorController().ShowPendingLevelUp();
        GlobalManager.main_actor!.GetZubCityController().ShowWallNotices();
        if (CTOMapDataController.instance is not { } islands)
            return;
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterCity", islands.isFirst);
        islands.isFirst = "false";
    }

    [Callable]
    public void UpdateBuildingUI()
    {
        if (m_city == null)
            return;
        SetUIAlpha(true);
        m_city.GetComponent<ZhuChengCityController>()
            ?.LoadSceneItem(GlobalManager.main_actor!.GetZubCityController().BuildingList);
    }

    public void SetUIAlpha(bool isShow)
    {
        foreach (var element in xChildren<Widget>(Elements))
            element.Alpha = isShow ? 1 : 0;
    }

    /// <summary>Shows or hides the bubbles and the nameplate of a slot.</summary>
    public void ShowBuildingTopUI(string slotId, bool isShow) => ShowSigns(Elements.Find(slotId), isShow, isShow);

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.instance.eventService.SetEventListener("ShowBuildingUINameLv", this, OnShowBuildingUINameLv);
        GlobalManager.instance.eventService.SetEventListener(CityCamera.NearChanged, this, e =>
        {
            foreach (var element in Elements.GetSubObjects())
                element.Find("bottomInfo/plate")?.SetActive(ShowsNames);
        });
    }

    private static UIZhuCheng? Current() =>
        UIMgr.instance.GetUI(Screen) is { ActiveSelf: true } ui ? ui.GetComponent<UIZhuCheng>() : null;

    // Replaces the elements, because the old ones belong to the slots of a scene that no longer exists.
    private void CreateElements(SceneObject city)
    {
        Elements.DestroyAllChildren();
        foreach (var slot in city.Need("building").GetSubObjects())
            xSubObject("slot").Clone(Elements).Name = slot.Name;
    }

    private static void ShowSigns(SceneObject? element, bool bubbles, bool plate)
    {
        element?.Find("top")?.Need<Widget>().Alpha = bubbles ? 1 : 0;
        if (element?.Find("bottomInfo") is not { } info)
            return;
        info.Need<Widget>().Alpha = plate ? 1 : 0;
        info.Need<TouchArea>().Enabled = plate;
    }

    /// <summary>
    /// Called when a building's menu opens or closes. While a menu is open, its building only shows a name and level,
    /// and the other buildings hide their names, which would lie below the menu's buttons.
    /// </summary>
    private void OnShowBuildingUINameLv(XEvent e)
    {
        var slotId = e.ps.GetBool("isCloseAll") ? "" : e.ps.GetString("build_idu");
        foreach (var element in Elements.GetSubObjects())
        {
            element.Find("level_tip")?.SetActive(false);
            ShowSigns(element, element.Name != slotId, slotId.Length == 0);
        }
        if (slotId.Length == 0 || m_city == null
            || m_city.Find("building/" + slotId)?.GetComponent<SceneItem>() is not { } slot
            || slot.GetOrCreateSign("level_tip", "pos_top_ui") is not { } sign)
            return;
        sign.SetActive(true);
        sign.GetWidget<Label>("name").Text = BuildingScreens.Title(slot.m_build_id);
        sign.GetWidget<Label>("level").Text = $"{Localization.Get("Maincity_63")}{slot.m_build_lv}";
        sign.NeedInChildren<ScaleTween>().Restart();
    }
}
