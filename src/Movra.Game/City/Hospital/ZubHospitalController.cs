namespace Movra.Game;

/// <summary>
/// Heals wounded soldiers. Replies don't contain the new numbers of soldiers, so the client calculates them.
/// </summary>
public class ZubHospitalController : XActorBehaviour
{
    public const string NotFinishedYet = "msg_code_4";

    private PropController Store => Object.GetPropController();

    /// <param name="type">1 to heal the soldiers at once for diamonds, 0 to start a treatment.</param>
    /// <param name="cure_json">Number of soldiers of each type.</param>
    public void TreatHurtSoldier(int type, string slotId, JsonTree cure_json, UIEventCallback? cb, bool playSound) =>
        GlobalManager.requestMgr.Request(
            "BuildingAction.cureSoldier", JsonTree.Create("type", type, "build_idu", slotId, "cure_json", cure_json),
            (_, _, _, reply) =>
            {
                if (type == 1)
                    Heal(cure_json, playSound);
                else
                    BeginTreatment(slotId, cure_json, reply.GetInt("end_time"));
                cb?.Invoke(reply);
                var tasks = Object.GetTaskController();
                tasks.SetGrowTaskProcessValue(TASK_SUB_TYPE.CURE_SOLDIER,
                    tasks.GetGrowTaskProcessValue(TASK_SUB_TYPE.CURE_SOLDIER) + 1);
                GlobalManager.instance.guideMgr?.TriggerGuide("StartCure", "");
            });

    /// <summary>Ends a treatment and returns the healed soldiers to the army.</summary>
    /// <param name="type">1 to end a running treatment at once for diamonds, 0 if its time is over.</param>
    /// <param name="cb">Also called if the treatment isn't finished yet, with <see cref="NotFinishedYet"/> as
    /// "error".</param>
    public void TreatSoldierFinish(int type, string slotId, UIEventCallback? cb, bool playSound) =>
        GlobalManager.requestMgr.Request(
            "BuildingAction.finishCure", JsonTree.Create("type", type, "build_idu", slotId), (_, _, status, reply) =>
            {
                if (status == "ok")
                {
                    SetTreatmentEnd(slotId, null);
                    UIMgr.instance.eventService.FireEvent("HospitalComplete", JsonTree.Empty);
                    Heal(reply.GetSubJsonTree("cure", JsonTree.Empty), playSound);
                    cb?.Invoke(reply);
                    return;
                }
                UIMgr.instance.ShowMessage(status);
                if (status != NotFinishedYet)
                    return;
                SetTreatmentEnd(slotId, reply.GetInt("info.end_time"));
                cb?.Invoke(JsonTree.Create("error", status));
            }, isHandleError: true);

    /// <param name="type">The type that the event "building_use_item" reports to the screens.</param>
    public void AccelTreatSoldier(string item_id, int count, string slotId, int type, UIEventCallback? cb) =>
        Object.GetZubItemController().UseSpeedItems(item_id, count, 2, slotId, "", reply =>
        {
            SetTreatmentEnd(slotId, reply.GetInt("extra.endTime"));
            cb?.Invoke(reply);
        }, type);

    private void SetTreatmentEnd(string slotId, int? endTime) =>
        Store.UpdatePropertySet(new JsonTree { [$"maincity.building_list.{slotId}.curetime"] = endTime });

    private void BeginTreatment(string slotId, JsonTree counts, int endTime)
    {
        var changes = new JsonTree { [$"maincity.building_list.{slotId}.curetime"] = endTime,
            [$"maincity.building_list.{slotId}.help"] = 0 };
        foreach (var id in counts.Keys)
            changes[$"soldier_list.{id}.cnum"] = counts.GetInt(id);
        Store.UpdatePropertySet(changes);
    }

    private void Heal(JsonTree counts, bool playSound)
    {
        var changes = new JsonTree();
        var power = Store.GetInt("lord.sword");
        foreach (var id in counts.Keys)
        {
            var path = "soldier_list." + id;
            var count = counts.GetInt(id);
            changes[path + ".hurt"] = Math.Max(0, Store.GetInt(path + ".hurt") - count);
            changes[path + ".curnum"] = Store.GetInt(path + ".curnum") + count;
            changes[path + ".cnum"] = 0;
            power += count * TroopTable.Row(id).GetInt("strength");
        }
        changes["lord.sword"] = power;
        Store.UpdatePropertySet(changes);
        if (playSound)
            UIMgr.instance.PlaySound("sound/click_B7_1", "Voice_Building_Task2");
    }
}
