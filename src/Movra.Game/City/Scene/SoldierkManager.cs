namespace Movra.Game;

/// <summary>The soldiers that walk through the city.</summary>
public class SoldierkManager : XSmartBehaviour
{
    /// <summary>New soldiers leave their barracks.</summary>
    public static void CreateSoldierWalkAnim(string build_idu)
    {
        var type = GlobalManager.main_actor!.GetZubCityController()!.CurBuildingData(build_idu).GetString("build_id");
        UIMgr.instance.PlaySound($"sound/click_{type}_1", "Voice_Building_Task2");
    }
}
