namespace Movra.Game;

/// <summary>The castle. Most entries of its menu only appear once their feature is unlocked.</summary>
public sealed class CastleItem : SceneItem
{
    protected override bool m_is_have_menu => true;

    public override void SetBuild(JsonTree? data)
    {
        base.SetBuild(data);
        GuideActionManager.ForceAddClickRect("CityGrid_Icon_1", ui_target?.Find("build_progress") ?? Object);
    }

    protected override void UpdateMenuData()
    {
        if (Features.CheckFeatureIsUnlock("LORD"))
            AddMenuItemBtn("Altar_11", "btn_shuxing", static () => UIFunctionButton.Open("LORD"));
        if (Features.CheckFeatureIsUnlock("B1_Detail"))
            AddMenuItemBtn("build_name_B1", "btn_zhuchengbao", () => UICastleBuildingMilitaryInfo.Show(SlotId));
        if (Features.CheckFeatureIsUnlock(EnumBuildName.Door))
            AddMenuItemBtn("Maincity_68", "btn_chengqiangfangyu",
                static () => UIHeroGuardingCity.Show(UICityDefenseWall.defHeroCount));
        if (Features.CheckFeatureIsUnlock(EnumBuildName.Watchtower))
            AddWatchtowerBtn();
    }
}
