namespace Movra.Game;

/// <summary>
/// A slot inside the walls for an altar, embassy, institute, forge, prison, hall of war or star tower.
/// </summary>
public sealed class FunctionItem : SceneItem
{
    protected override bool m_is_have_menu => true;

    /// <summary>Whether a task requires research at the institute.</summary>
    internal static bool IsResearchTask(TaskObj task) =>
        task.IsOfType(TASK_SUB_TYPE.TECH_LV, TASK_SUB_TYPE.FIRST_TECH_LV);

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnRedPoints("embassyView", "lord.equip.can_advance", "lord.equip.mateial", "lord.gem", "B22");
    }

    protected override void UpdateMenuData()
    {
        switch (m_build_id)
        {
            case EnumBuildName.Altar:
                AddMenuItemBtn("build_name_B16", "tb__xianji", () => UIAltarSacrifice.Show(SlotId));
                break;
            case EnumBuildName.Embassy:
                AddSupportBtn();
                AddGarrisonBtn();
                break;
            case EnumBuildName.Institute:
                AddMenuItemBtn("Institute_9", "btn_keyan", OpenResearch, UICityMenu.CityMenuData.TYPE_TECH);
                AddSupportBtn();
                AddGarrisonBtn();
                break;
            case EnumBuildName.Blacksmith:
                AddMenuItemBtn("build_name_B22", "forge", UIForgeBuildingEntry.Show);
                break;
            case EnumBuildName.Prison:
                AddMenuItemBtn("build_name_B25", "btn_jianyuqiujin", () => UIPrison.Show(SlotId));
                break;
        }
    }

    protected override BuildingProgress? GetProgress()
    {
        if (m_data!.GetString("tech_id") is { Length: > 0 } technology)
        {
            return new BuildingProgress("btn_keyan", m_data.GetInt("end_time"),
                ZubCityController.FindInstituteTechData(technology)
                    .GetInt($"{technology}.{m_data.GetInt("tech_lv")}.need_time"));
        }
        return m_build_id == EnumBuildName.Blacksmith
            && Player.Need<EquipController>().GetBuildForgingData(out _, out _, out var end, out var seconds)
                ? new BuildingProgress("forge", end, seconds)
                : null;
    }

    protected override void ShowTips()
    {
        ShowTip("point", m_build_id switch
        {
            EnumBuildName.Embassy when RedPoints.IsNeedHandle("embassyView") => "btn_zengyuanjuntuan",
            EnumBuildName.Blacksmith when !m_starUpTipActive
                && (RedPoints.IsNeedHandle("lord.equip.can_advance") || RedPoints.IsNeedHandle("B22")
                    || RedPoints.IsNeedHandle("lord.gem")) => "forge",
            _ => null,
        }, OnClick);
        var hasPrisoners = m_build_id == EnumBuildName.Prison && m_propCtrl.GetInt("jail_num") >= 1;
        ShowTip("state_sp",
            hasPrisoners && !isPlayUpgradeAnim && !m_starUpTipActive ? "image_jianyuqiujin" : null, OnClick);
    }

    private void AddSupportBtn() =>
        AddMenuItemBtn("information_name_4", "btn_zengyuanjuntuan", () => UISupportLegion.Show(SlotId));

    private void OpenResearch() => UIInstituteTech.OpenForTask(SlotId);
}
