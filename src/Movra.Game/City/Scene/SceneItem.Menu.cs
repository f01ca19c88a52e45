namespace Movra.Game;

// What a tap on a slot leads to.
public partial class SceneItem
{
    private const int SpeedUpBuilding = 15;

    /// <summary>Buildings that have no levels to tell of, and the screens that they lead to.</summary>
    private static readonly Dictionary<string, string> s_entrances =
        new() { ["B14"] = "HeroResetUI", ["B35"] = "SearchLoverUI", ["B36"] = "MagicDoorUI" };

    /// <summary>The slot was tapped.</summary>
    public virtual void OnClick()
    {
        buildingModel?.Hop();
        UIMgr.instance.PlaySound("sound/click_" + m_build_id, VoiceBuilding);
        if (ui_target?.Find("goods/collect") is { ActiveSelf: true })
            Click();
        else if (m_build_id != Empty)
            ZhuChengCityController.MoveToBuildIdu(Object.Name, ShowMenuBtn);
        else if (IsOpen())
            B0BuildingBuild(ConfigManager.GetConfig("building_pos", Object.Name)!.GetString("type"));
        else
            UIMgr.instance.ShowMessage(string.Format(CultureInfo.InvariantCulture, Localization.Get("msg_unlock_castleLv"), NeededCastle));
    }

    /// <summary>Opens what the building can do now: rise, or be finished sooner while it is being built.</summary>
    public virtual void ShowMenuBtn()
    {
        var idu = Object.Name;
        switch (m_zubCityCtrl.GetUpgradeBuildBtnState(idu))
        {
            case UpgradeButtonState.None when s_entrances.TryGetValue(m_build_id, out var screen):
                UIMgr.instance.ShowUI(screen);
                break;
            case UpgradeButtonState.None when m_build_id == EnumBuildName.Soldiers_Cave:
                UIRefugeBuildingInfo.Show(idu);
                break;
            case UpgradeButtonState.None when m_data?.GetInt("tips") > 0:
                UIBuildingUpgradeStar.Show(m_build_lv, idu, m_build_id, null);
                break;
            case UpgradeButtonState.None:
                ZubCityController.ShowBuildUpgradePanel(idu);
                break;
            case UpgradeButtonState.Free:
                m_zubCityCtrl.FreeBuildBuilding(idu, m_build_lv, 1, null);
                break;
            case UpgradeButtonState.Help:
                m_zubCityCtrl.HelpBuildingRequest(idu, "1", null);
                break;
            case UpgradeButtonState.JoinUnion:
                UIStrongestUnionJoin.Show(true);
                break;
            default:
                SpeedUp(m_zubCityCtrl.GetBuildQueueData(idu)!);
                break;
        }
    }

    /// <summary>Offers the buildings of a category for this empty slot.</summary>
    protected void B0BuildingBuild(string type) =>
        ZhuChengCityController.MoveToBuildIdu(Object.Name, () => UICityFunctionBuilding.Show(type, Object.Name));

    private void SpeedUp(JsonTree queue)
    {
        var (end, idu) = (queue.GetInt("time"), Object.Name);
        UIUseSpeedItem.Show(SpeedUpBuilding, end, end - queue.GetInt("start_time"), idu, choice =>
            m_zubCityCtrl.AccelBuildingUpgrade(choice.GetString("itemId"), choice.GetInt("use_num"), idu, SpeedUpBuilding, null),
            true, true);
    }
}
