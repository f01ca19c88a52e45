namespace Movra.Game;

// Troops, and the lord, hide from attacks in the refuge.
public partial class ZubCityController
{
    private const int LordAtHome = 1;
    private const int LordHidden = 3;

    /// <summary>The troops in the refuge and the time they stay there. Null if the refuge is empty.</summary>
    public JsonTree? shelterData => Store.GetSubJsonTree("shelter_data");

    /// <summary>Hides troops in the refuge.</summary>
    /// <param name="time_id">Row of "kelda_hide" that sets how long the troops hide.</param>
    /// <param name="formation">"soldier" contains the number of each soldier type. "lord" is 3 if the lord hides
    /// too.</param>
    public void SoldierSetRefuge(string time_id, JsonTree formation, UIEventCallback? cb) =>
        ChangeRefuge("BuildingAction.shelter", JsonTree.Create("formation", formation, "time_id", time_id),
            LordHidden, cb);

    public void ShelterGoHome(UIEventCallback? cb) =>
        ChangeRefuge("BuildingAction.shelterGoHome", new JsonTree(), LordAtHome, cb);

    /// <summary>Reloads the troops in the refuge and the city's buffs.</summary>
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
