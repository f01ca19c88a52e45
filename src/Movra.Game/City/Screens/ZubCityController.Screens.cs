namespace Movra.Game;

// Opens the screens of the buildings.
public partial class ZubCityController
{
    /// <summary>
    /// Opens the upgrade screen of the building at a slot. If the building is under construction, only moves the view
    /// to it.
    /// </summary>
    public static void ShowBuildUpgradePanel(string slotId)
    {
        var city = GlobalManager.main_actor!.GetZubCityController();
        if (city.TryGetBuildOnUpgradeQueenData(slotId) is not null)
        {
            ZhuChengCityController.MoveToBuildIdu(slotId, null, true);
            return;
        }
        var type = city.GetBuildByIdu(slotId)?.GetString("build_id");
        var features = GlobalManager.main_actor!.GetFeatureController();
        if (type == EnumBuildName.Blacksmith && !features.CheckFeatureIsUnlock(type))
        {
            UIMgr.instance.ShowMessage(features.GetUnlockTip(type));
            return;
        }
        switch (type)
        {
            case EnumBuildName.Castle:
                UICastleBuildingInfo.Show(slotId);
                break;
            case EnumBuildName.Door:
                UICastleWallBuildingInfo.Show(slotId);
                break;
            case "B3" or "B4" or "B5" or "B6" or "B11" or "B17" or "B24":
                UIResourcesBuildingInfo.Show(slotId);
                break;
            case "B7" or "B8" or "B9" or "B10":
                UIBarracksBuildingInfo.Show(slotId);
                break;
            case "B12" or "B13" or "B14" or "B15" or "B16" or "B18" or "B19" or "B20" or "B21" or "B22" or "B23" or "B25" or "B26" or "B27"
                or "B28" or "B29" or "B30" or "B31" or "B32" or "B38":
                UIFunctionBuildingInfo.Show(slotId);
                break;
        }
    }

    /// <summary>Opens the table that lists the benefits of each level of a building.</summary>
    public static void ShowBuildDetailUI(string buildingType, int level, string slotId)
    {
        if (GetDetailScreen(buildingType) is not { } show)
            GlobalManager.LogError("UI Building Detail Not Fount:" + buildingType);
        else
            show(buildingType, level, slotId);
    }

    /// <summary>
    /// Returns the method that opens the table of levels for a building type, or null if there is no such table.
    /// </summary>
    internal static Action<string, int, string>? GetDetailScreen(string buildingType) => buildingType switch
    {
        EnumBuildName.Castle => UIB1BuildingDetail.Show,
        EnumBuildName.Door => UIB2BuildingDetail.Show,
        "B3" or "B4" or "B5" or "B6" or "B11" => UIResourcesBuildingDetail.Show,
        "B7" or "B8" or "B9" or "B10" => UIBarracksBuildingDetail.Show,
        EnumBuildName.Watchtower => UIWatchTowerDetail.Show,
        EnumBuildName.Altar => UIB16BuildingDetail.Show,
        EnumBuildName.Hospital => UIB17BuildingDetail.Show,
        EnumBuildName.Embassy => UIB18BuildingDetail.Show,
        EnumBuildName.Institute => UIB19BuildingDetail.Show,
        EnumBuildName.Warehouse => UIB20BuildingDetail.Show,
        EnumBuildName.Blacksmith => UIB22BuildingDetail.Show,
        EnumBuildName.Marching_Tent => UIB24BuildingDetail.Show,
        EnumBuildName.Prison => UIB25BuildingDetail.Show,
        EnumBuildName.Mass_Hall => UIB27BuildingDetail.Show,
        EnumBuildName.Star_Tower => UIB32BuildingDetail.Show,
        "B38" => UIB38BuildingDetail.Show,
        _ => null,
    };
}
