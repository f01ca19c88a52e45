namespace Movra.Game;

// The wounded and the hospitals that heal them.
public partial class ZubCityController
{
    /// <summary>
    /// Returns the hospital that is healing soldiers or has healed soldiers to collect, as a tree that contains its
    /// record under its slot. Null if there is none.
    /// </summary>
    public JsonTree? SelectHospital() =>
        HospitalHealingAfter(0) is (var slot, { } entry) ? new JsonTree { [slot] = entry.Clone() } : null;

    /// <summary>
    /// Returns the hospital that is still healing soldiers, as "idu" (its slot) and "value" (its record), or null.
    /// </summary>
    public JsonTree? GetSoldierIntreatmentInfo() =>
        HospitalHealingAfter(Now) is (var slot, { } entry)
            ? JsonTree.Create("idu", slot, "value", entry.Clone())
            : null;

    /// <summary>Whether any soldiers are wounded.</summary>
    public bool HospitalHurtSoldier() =>
        (Store.GetSubJsonTree("soldier_list") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .Any(static soldier => soldier.GetInt("hurt") > 0);

    /// <summary>Returns the seconds needed to heal all soldiers in treatment, without buffs.</summary>
    public float GetTotalTreatTime()
    {
        var seconds = 0f;
        foreach (var (id, value) in Store.GetSubJsonTree("soldier_list") ?? JsonTree.Empty)
            if (value is JsonTree soldier && soldier.GetInt("cnum") is >= 1 and var count
                && ConfigManager.GetConfig("soldier", id) is { } row)
                seconds += TroopRule.HealingTime(row.GetInt("train_time"), row.GetFloat("time_cost_rate"), count);
        return seconds;
    }

    /// <summary>Sets the time when a hospital finishes healing.</summary>
    public void UpdateSoldierInTreatmentData(int endTime, string slotId)
    {
        if (Now >= endTime)
            RemoveUnionHelp(HelpHealing, slotId);
        Store.UpdatePropertySet(new JsonTree { [BuildingMember(slotId, "curetime")] = endTime });
    }

    private (string SlotId, JsonTree? Entry) HospitalHealingAfter(int time) =>
        BuildingsOfType(EnumBuildName.Hospital).FirstOrDefault(hospital => hospital.Entry.GetInt("curetime") > time);
}
