namespace Movra.Game;

/// <summary>The wounded and their healing.</summary>
public class ZubHospitalController : XActorBehaviour
{
    /// <summary>Lets the healed go back to their barracks.</summary>
    /// <param name="type">1 to pay for an end at once.</param>
    /// <param name="cb">Also hears refusals, as "error".</param>
    public void TreatSoldierFinish(int type, string build_idu, UIEventCallback? cb, bool playSound) => GlobalManager.requestMgr.Request(
        "BuildingAction.finishCure", JsonTree.Create("type", type, "build_idu", build_idu), (_, _, error, reply) =>
        {
            if (error == "ok")
                Object.GetPropController()!.UpdatePropertySet(new JsonTree { [$"maincity.building_list.{build_idu}.curetime"] = null });
            else
                UIMgr.instance.ShowMessage(error);
            cb?.Invoke(error == "ok" ? reply : JsonTree.Create("error", error));
            UIMgr.instance.eventService.FireEvent("HospitalComplete", JsonTree.Empty);
        }, isHandleError: true);
}
