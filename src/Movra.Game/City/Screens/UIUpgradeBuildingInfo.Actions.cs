namespace Movra.Game;

// Carries out the actions of the screen's buttons.
public abstract partial class UIUpgradeBuildingInfo
{
    protected const string StartSound = "sound/building_start_public";

    private const float HighlightSeconds = 0.5f;

    public virtual void DetailBtnOnClick() => ZubCityController.ShowBuildDetailUI(m_build_id, m_build_lv, m_build_idu);

    public virtual void RemoveBuildBtnOnClick() => UIMgr.instance.ShowOKCancelMessageBox(
        Localization.Get("build_prompt_M5"), () => m_zubCityCtrl.RemoveBuilding(m_build_id, m_build_idu, _ =>
        {
            UIMgr.instance.ShowMessage(Localization.Get("guild_removeFinish"));
            CloseUI();
        }), null);

    public virtual void UpgradeBtnOnClick()
    {
        if (m_redIndex == -1)
            ReqUpgradeBuilding();
        else
            ShowRedItem();
    }

    public virtual void SpeedDiamondBtnOnClick()
    {
        if (UpgradePanel.canDiamondSpeedUp)
            ReqBuildingDiamondBuild();
        else
            ShowRedItem();
    }

    /// <summary>Opens the list of items that speed up the running construction.</summary>
    public virtual void SpeedUpgradeBtnOnClick()
    {
        if (m_zubCityCtrl.GetBuildQueueData(m_build_idu) is not { } queue)
            return;
        BuildingScreens.ShowSpeedUpItems(this, m_build_idu, queue.GetInt("start_time"), queue.GetInt("time"), () =>
        {
            if ((m_zubCityCtrl.GetBuildQueueData(m_build_idu)?.GetInt("time") ?? 0)
                - TimeMgr.instance.GetTimeStamp() < 1)
                CloseUI();
            else
                UpdateShowInfo();
        });
    }

    public virtual void HelpBtnOnClick()
    {
        if (string.IsNullOrEmpty(m_zubCityCtrl.Group?.GetString("gid")))
        {
            CloseUI();
            UIStrongestUnionJoin.Show(true);
            return;
        }
        m_zubCityCtrl.HelpBuildingRequest(m_build_idu, "1", _ => CloseUI());
    }

    public virtual void FreeBtnClick() => m_zubCityCtrl.FreeBuildBuilding(m_build_idu, m_build_lv, 1, _ => CloseUI());

    /// <summary>Scrolls to the unmet condition at <see cref="m_redIndex"/> and highlights it briefly.</summary>
    protected void ShowRedItem()
    {
        var highlight = FindChild("List")?.Find(NumberFormat.ToInvariant(m_redIndex))?.FindSubObject("red");
        if (highlight == null)
            return;
        // Scroll to the row, because rows about required buildings aren't moved to the top of the list.
        FindWidget<ScrollView>("Panel")?.SetSceneObjectOnView(highlight.Parent!);
        highlight.SetActive(true);
        DelayCall(HighlightSeconds, _ =>
        {
            if (UIMgr.instance.IsUIActive(m_ui_name) && highlight != null && highlight.ActiveSelf)
                highlight.SetActive(false);
        }, "Error From UIUpgradeBuildingInfo.ShowRedItem, ");
    }

    protected void ReqUpgradeBuilding() =>
        m_zubCityCtrl.UpgradeBuilding(m_build_id, m_build_idu, 1, _ => CloseWithSound(StartSound));

    protected void CloseWithSound(string sound)
    {
        UIMgr.instance.PlaySound(sound, OtherManager.Voice_Building_Task);
        CloseUI();
    }

    protected void ReqBuildingDiamondBuild() =>
        ConfirmInstantUpgrade(ZubShopController.EUseDiamondTipFlag.ONE_KEY_UPGRADE_BUILDING, () =>
        {
            TaskManager.instance.waitTask = null;
            if (m_build_id == EnumBuildName.Castle)
                CloseUI();
            m_zubCityCtrl.BuildingDiamondBuild(m_build_idu, 0, _ => RefreshView());
        });

    /// <summary>
    /// Asks the player to confirm the price, which includes missing resources and items. The player pays nothing if the
    /// price has risen in the meantime.
    /// </summary>
    protected void ConfirmInstantUpgrade(ZubShopController.EUseDiamondTipFlag purpose, StdCallbackFunc onPaid)
    {
        var price = UpgradePanel.Upgrade_need_diamond;
        GlobalManager.main_actor!.Need<ZubShopController>().UseDiamond(price, onPaid, null, purpose, true, true, () =>
        {
            UpdateUI();
            return UpgradePanel.Upgrade_need_diamond <= price;
        });
    }
}
