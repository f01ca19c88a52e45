namespace Movra.Game;

// The slot's menu. It is created again for each tap, so it always matches the building, the unlocked features and the
// language.
public partial class SceneItem
{
    private List<UICityMenu.CityMenuData> m_menu_data = [];

    /// <summary>The state on which the menu's entries and title depend.</summary>
    internal (UpgradeButtonState, int) MenuState => (m_zubCityCtrl.GetUpgradeBuildBtnState(SlotId), m_build_lv);

    /// <summary>
    /// Whether a tap opens a menu. The menu has entries for details, for the upgrade and for what the building can do.
    /// </summary>
    protected virtual bool m_is_have_menu => false;

    /// <summary>Returns the index of the menu entry of a type, or -1.</summary>
    public static int GetMenuItemByType(List<UICityMenu.CityMenuData> list, string type) =>
        list.FindIndex(entry => entry.type == type);

    /// <summary>Closes the menu of the selected building.</summary>
    public static void HideMenuBtn() => UICityMenu.Close();

    /// <summary>Opens the building's menu, if it has one.</summary>
    public virtual void ShowMenuBtn()
    {
        PlayClickSound();
        if (!IsBuilt || !m_is_have_menu)
            return;
        // Opens the menu in the next frame, because the same tap would otherwise close it again.
        NextFrame(_ => OpenMenu());
    }

    public void ToggleMenuBtn()
    {
        if (UIMgr.instance.IsUIActive(UICityMenu.Screen))
            HideMenuBtn();
        else
            ShowMenuBtn();
    }

    /// <summary>Opens the menu, or updates it if it is already open.</summary>
    internal void OpenMenu()
    {
        m_menu_data = [];
        AddMenuItemBtn("word_details", "btn_xiangqingtanhao",
            () => ZubCityController.ShowBuildDetailUI(m_build_id, m_build_lv, SlotId),
            UICityMenu.CityMenuData.TYPE_DETAIL);
        AddUpgradeBtn();
        UpdateMenuData();
        CentreUpgradeEntry();
        AddBreathingEffect();
        UICityMenu.Show(Object, m_menu_data, FlatIcon == null);
    }

    /// <summary>Adds the menu entries that only this kind of building has.</summary>
    protected virtual void UpdateMenuData()
    {
    }

    /// <param name="nameKey">The text key of the entry's name.</param>
    protected void AddMenuItemBtn(string nameKey, string icon_name, StdCallbackFunc onTap, string type = "") =>
        m_menu_data.Add(new UICityMenu.CityMenuData(Localization.Get(nameKey), icon_name, onTap, type));

    protected void AddTavernBtn() =>
        AddMenuItemBtn("build_name_B15", "btn_jiuguan", UIPubLottery.Show, UICityMenu.CityMenuData.TYPE_PUB);

    protected void AddGarrisonBtn() => AddMenuItemBtn("clan_function_69", "icon_zhuzha",
        () => Player.GetWorldController().ReqEmbassyHelp(this, static e => UIStationLegions.Show(e.ps)),
        UICityMenu.CityMenuData.TYPE_ZHUZHA);

    protected void AddWatchtowerBtn() =>
        AddMenuItemBtn("build_name_B13", "btn_liaowantayujing",
            () => UIWatchTowerWarning.Show(SlotId, Vector2.Zero, false));

    /// <summary>
    /// Adds the entry for the upgrade. While an upgrade is running, the entry offers the cheapest way to finish it.
    /// Unless that is free, another entry offers to finish the upgrade with diamonds.
    /// </summary>
    private void AddUpgradeBtn()
    {
        var (city, slotId) = (m_zubCityCtrl, SlotId);
        var state = city.GetUpgradeBuildBtnState(slotId);
        (string Name, string Icon, StdCallbackFunc Action) entry = state switch
        {
            UpgradeButtonState.None => ("word_upgrade", "btn_shengjihuangjiantou", Upgrade),
            UpgradeButtonState.Free =>
                ("word_freeofcharge", "image_dui", () => city.FreeBuildBuilding(slotId, m_build_lv, 1, null)),
            UpgradeButtonState.Help =>
                ("word_help", "btn_lianmengqiuzhu", () => city.HelpBuildingRequest(slotId, "1", null)),
            UpgradeButtonState.JoinUnion =>
                ("word_help", "btn_lianmengqiuzhu", static () => UIStrongestUnionJoin.Show(true)),
            _ => ("Maincity_157", "image_jiasu", SpeedUp),
        };
        AddMenuItemBtn(entry.Name, entry.Icon, entry.Action, UICityMenu.CityMenuData.TYPE_UPGRADE);
        if (state is not (UpgradeButtonState.None or UpgradeButtonState.Free))
            AddMenuItemBtn("menu_finish_now", "diamond", FinishForDiamonds);
    }

    private void CentreUpgradeEntry()
    {
        var upgrade = m_menu_data[GetMenuItemByType(m_menu_data, UICityMenu.CityMenuData.TYPE_UPGRADE)];
        m_menu_data.Remove(upgrade);
        m_menu_data.Insert((m_menu_data.Count + 1) / 2, upgrade);
    }

    private void Upgrade()
    {
        if (m_starUpTipActive)
            OpenStarConfirmation();
        else
            ZubCityController.ShowBuildUpgradePanel(SlotId);
    }

    private void SpeedUp()
    {
        if (m_zubCityCtrl.TryGetBuildOnUpgradeQueenData(SlotId) is { } job)
            BuildingScreens.ShowSpeedUpItems(this, SlotId, job.GetInt("start_time"), job.GetInt("time"), static () =>
                { });
    }

    private void FinishForDiamonds()
    {
        var slotId = SlotId;
        if (Price() > 0)
            UIUpgradeItemTipUI.Show(Price, () =>
            {
                // Checks that the construction is still running. Otherwise this request would buy the next level.
                if (m_zubCityCtrl.BuildingIsInQueue(slotId)
                    && Player.Need<ZubShopController>().CheckDiamondEnough(Price(), true))
                    m_zubCityCtrl.BuildingDiamondBuild(slotId, 0, null);
            });

        int Price() => m_zubCityCtrl.TryGetBuildOnUpgradeQueenData(slotId) is { } job
            ? Player.GetZubItemController().GetNeedDiamond("T", job.GetInt("time") - Now)
            : 0;
    }
}
