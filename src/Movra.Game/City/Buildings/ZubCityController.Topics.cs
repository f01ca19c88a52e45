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

    private void StartTopics()
    {
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(ZubMsgNo.ACK_JAIL_CAPTURE_LORD, this, JailCount);
        Store.SetPropertyChangeEventListener(AlchemyPath, this, _ => CheckAlchemyRed());
        Store.SetPropertyChangeEventListener(BoatPath, this, _ => CheckBoatRed());
        CheckAlchemyRed();
        CheckBoatRed();
    }
}
