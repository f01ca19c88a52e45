namespace Movra.Game;

/// <summary>A slot outside the walls for a resource building, a drill camp or a hospital.</summary>
public sealed class ResourcesItem : ProducerItem
{
    private const string CureTip = "CureDialogUI";

    protected override int MinSecondsToCollect => 240;

    private bool IsHospital => m_build_id == EnumBuildName.Hospital;

    /// <summary>
    /// The hospital that is treating soldiers, or null. Only one can do so at a time, and all hospitals show its
    /// progress.
    /// </summary>
    private JsonTree? TreatingHospital => IsHospital
        ? m_zubCityCtrl.GetBuildListInfoById(EnumBuildName.Hospital)
            .Find(static hospital => hospital.GetInt("curetime") > 0)
        : null;

    public override string? GetResourceCode() => m_build_id switch
    {
        EnumBuildName.Wood_plant => "W",
        EnumBuildName.Stone_plant => "S",
        EnumBuildName.Iron_plant => "I",
        EnumBuildName.Farmland => "R",
        _ => null,
    };

    protected override void UpdateMenuData()
    {
        if (IsHospital)
            AddMenuItemBtn("hospital_treatment", "btn_zhiliao", OpenHospital,
                UICityMenu.CityMenuData.TYPE_CURE_SOLDIER);
    }

    protected override BuildingProgress? GetProgress() =>
        TreatingHospital is { } hospital
            ? new BuildingProgress("png_cure", hospital.GetInt("curetime"), UIHospitalCureSoldier.TreatmentSeconds)
            : null;

    protected override void ShowTips()
    {
        var hospital = TreatingHospital;
        var secondsLeft = (hospital?.GetInt("curetime") ?? 0) - Now;
        (secondsLeft > 0
            ? GetOrCreateSign("HospitalAnim", "pos_city_ui")
            : ui_target?.Find("HospitalAnim"))?.SetActive(secondsLeft > 0);
        // Starts a timer that updates the slot when the treatment ends. The progress bar can't do that, because it
        // shows the upgrade.
        if (secondsLeft > 0 && isPlayUpgradeAnim)
            TimerMgr.instance.SetDelayTimer(this, "Treat." + SlotId, secondsLeft, Refresh);
        if (!IsHospital || secondsLeft > 0 || m_starUpTipActive)
            ShowTip(CureTip, null, OpenHospital);
        else if (hospital != null)
            ShowTip(CureTip, "icon_shengmingli", () => FinishTreatment(hospital.GetString("build_idu")));
        else
            ShowTip(CureTip, HasWounded() ? "png_cure" : null, OpenHospital);
    }

    private static bool HasWounded() =>
        m_propCtrl.GetSubJsonTree("soldier_list")?.Values.OfType<JsonTree>()
            .Any(static troop => troop.GetInt("hurt") > 0) == true;

    private static void FinishTreatment(string slotId) =>
        Player.Need<ZubHospitalController>().TreatSoldierFinish(0, slotId, static reply =>
        {
            if (reply.GetString("error") != "msg_code_4")
                UIMgr.instance.ShowMessage("hospital_treatmentC");
        }, true);

    private void OpenHospital() => UIHospitalCureSoldier.Show(SlotId);
}
