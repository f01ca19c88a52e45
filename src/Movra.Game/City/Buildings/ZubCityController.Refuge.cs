namespace Movra.Game;

// Troops, and the lord, hide from attacks in the refuge.
public partial class ZubCityController
{
    private const int LordAtHome = 1;
    private const int LordHidden = 3;

    /// <summary>Who hides in the refuge; null when nobody does.</summary>
    public JsonTree? shelterData => Store.GetSubJsonTree("shelter_data");

    /// <summary>Hides troops.</summary>
    /// <param name="time_id">How long, as a row of "kelda_hide".</param>
    /// <param name="formation">"soldier" has the counts; "lord" is 3 when the lord hides too.</param>
    public void SoldierSetRefuge(string time_id, JsonTree formation, UIEventCallback? cb) =>
        ChangeRefuge("BuildingAction.shelter", JsonTree.Create("formation", formation, "time_id", time_id),
            LordHidden, cb);

    public void ShelterGoHome(UIEventCallback? cb) =>
        ChangeRefuge("BuildingAction.shelterGoHome", new JsonTree(), LordAtHome, cb);

    /// <summary>Asks for the refuge's content and the city's buffs.</summary>
    public void SoldierMainCityView(UIEventCallback? cb) => MainCityIncreaseView(reply =>
    {
        UpdateShelterData(reply.GetSubJsonTree("soldierCave"));
        cb?.Invoke(reply);
    });

    public void UpdateShelterData(JsonTree? data) => Store.UpdatePropertySet(new JsonTree { ["shelter_data"] = data });

    private void ChangeRefuge(string action, JsonTree request, int lordState, UIEventCallback? cb) =>
        Request(action, request, reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["lord.lordState"] = lordState });
            SoldierMainCityView(static _ => UIMgr.instance.OnEvent("RefugeBuildingInfoUI", "UpdateUI"));
            cb?.Invoke(reply);
        });
}
