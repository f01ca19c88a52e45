namespace Movra.Game;

public partial class ZubCityController
{
    public void SetSoliderList(JsonTree soldiers) => Store.UpdatePropertySet(new JsonTree { ["soldier_list"] = soldiers });

    /// <summary>Sets the end of the healing at a hospital.</summary>
    public void UpdateSoldierInTreatmentData(int end_time, string build_idu)
    {
        if (Now >= end_time)
            RemoveUnionHelp(HelpHealing, build_idu);
        Store.UpdatePropertySet(new JsonTree { [BuildingMember(build_idu, "curetime")] = end_time });
    }

    /// <summary>Sets the end of the research at the institute.</summary>
    public void UpdateInstituteData(int end_time, string build_idu)
    {
        if (Now >= end_time)
            RemoveUnionHelp(HelpResearch, build_idu);
        Store.UpdatePropertySet(new JsonTree { [BuildingMember(build_idu, "end_time")] = end_time });
    }

    private void StartTopics()
    {
    }
}
