namespace Movra.Game;

// Cells for work in the city other than construction and research.
public partial class UIMain
{
    // Types of speed-up items.
    private const int RepairItemType = 150;
    private const int TrapItemType = 151;

    private static readonly string[] s_barracks = ["41", "42", "43", "44"];

    private void AddWallCells()
    {
        var city = Player.GetZubCityController();
        if (city.Wall_data?.GetSubJsonTree("repair_data") is { } repair && repair.GetInt("end_time") is var repairEnd
            && repairEnd - Now >= 1)
        {
            var seconds = repair.GetInt("total_time");
            AddRunningCell("defence", Text("queue_info_10", NumberFormat.Grouped(repair.GetInt("num"))), repairEnd,
                seconds)
                .SetAction(XQueueCell.SpeedUpSprite,
                    () => ShowSpeedUpItems(RepairItemType, "repair", repairEnd, seconds, city.SetRepairDataEndTime));
        }
        if (city.GetTrapdata is not { } traps
            || traps.GetSubJsonTree("traps_list").GetFirstPair() is not { Key: var trapId }
            || traps.GetInt("end_time") is var end && end <= Now)
            return;
        var name = Text(ConfigManager.GetConfig("soldier", trapId)?.GetString("name") ?? "");
        var total = end - traps.GetInt("start_time");
        AddRunningCell("defence", name + NumberFormat.Grouped(traps.GetInt("num")), end, total, PlaceTraps)
            .SetAction(XQueueCell.SpeedUpSprite, () =>
                ShowSpeedUpItems(TrapItemType, "train", end, total, city.SetTrainDataEndTime));

        void PlaceTraps()
        {
            city.addTreatData();
            UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
            UIMgr.instance.OnEvent("TrapWorkShop1UI", "UpdateUI");
        }
    }

    private static void ShowSpeedUpItems(int type, string work, int endTime, int total, Action<int> setEnd) =>
        UIUseSpeedItem.Show(
        type, endTime, total, work,
        choice => Player.GetZubItemController().UseSpeedItems(
            choice.GetString("itemId"), choice.GetInt("use_num"), 2, work, "",
            reply => setEnd(reply.GetInt("extra.endTime")), type),
        can_use_free_time: false, can_use_all_speed_item: true);

    /// <summary>Adds cells for the barracks that train or promote soldiers.</summary>
    private void AddTroopCells()
    {
        foreach (var (slot, value) in Player.GetZubCityController().BuildingList ?? JsonTree.Empty)
        {
            if (!s_barracks.Contains(slot) || value is not JsonTree barracks)
                continue;
            var icon = "Mini" + barracks.GetString("build_id");
            if (barracks.GetSubJsonTree("train") is { } training)
                AddTrainingCell(icon, slot, training);
            else if (barracks.GetSubJsonTree("upgrade") is { IsEmpty: false } promotion)
                AddPromotionCell(icon, slot, promotion);
        }
    }

    private void AddTrainingCell(string icon, string slot, JsonTree training)
    {
        if (training.GetInt("time") > Now)
        {
            AddSoldierWork(icon, training).SetAction(XQueueCell.ViewSprite, () => UITrainingSoldier.Show(slot));
            return;
        }
        var done = Text("queue_complete_4");
        AddFinishedCell(icon, done, () => Player.GetZubCityController().TrainSoldierBuildingEnd(0, slot, reply =>
        {
            UpdateQueueList();
            if (reply.GetString("error") != "msg_code_412")
                UIMgr.instance.ShowMessage(Localization.NameValue(GetSoldierName(training), done));
        }));
    }

    private void AddPromotionCell(string icon, string slot, JsonTree promotion)
    {
        var city = Player.GetZubCityController();
        if (promotion.GetInt("time") > Now)
        {
            AddSoldierWork(icon, promotion).SetAction(XQueueCell.ViewSprite, () => UITrainingSoldier.Show(slot));
            return;
        }
        var done = Text("msg_soldier_upgraded");
        AddFinishedCell(icon, done, () => city.FinishSoldierUp(slot, 0, _ =>
        {
            UpdateQueueList();
            UIMgr.instance.ShowMessage(Localization.NameValue(GetSoldierName(promotion), done));
        }));
    }

    private XQueueCell AddSoldierWork(string icon, JsonTree work) => AddRunningCell(
        icon, Localization.NameValue(GetSoldierName(work), work.GetInt("num")),
        work.GetInt("time"), work.GetInt("total_time"),
        static () => Player.FireEvent("solider_trainFinish", JsonTree.Empty));

    private static string GetSoldierName(JsonTree work) => Text("arms_name_" + work.GetString("soldier_id"));

    private void AddShelterCell()
    {
        if (Store.GetInt("shelter_data.end_time") is var end && end > Now)
        {
            AddRunningCell("refuge", Text("queue_info_6"), end)
                .SetAction(XQueueCell.ViewSprite,
                    static () => UIRefugeBuildingInfo.Show(Player.GetZubCityController().GetBuildIduById("B31")));
        }
    }

    private void AddHospitalCell()
    {
        var city = Player.GetZubCityController();
        if (city.SelectHospital().GetFirstPair() is not { Key: var slot, Value: JsonTree hospital })
            return;
        var end = hospital.GetInt("curetime");
        if (end <= Now)
        {
            AddFinishedCell("heal", Text("hospital_treatmentC"),
                () => Player.Need<ZubHospitalController>().TreatSoldierFinish(0, slot, reply =>
                {
                    if (reply.GetString("error") != "msg_code_4")
                        UIMgr.instance.ShowMessage("hospital_treatmentC");
                }, true));
            return;
        }
        var cell = AddRunningCell("heal", Text("hospital_treatmenting"), end, UIHospitalCureSoldier.TreatmentSeconds);
        var isInUnion = Player.GetUnionController().isJoinUnion;
        if (hospital.GetInt("help") == 1 || (!isInUnion && city.IsOpenedJoinUnionFlag))
            cell.SetAction(XQueueCell.SpeedUpSprite, () => UIHospitalCureSoldier.Show(slot));
        else if (isInUnion)
            cell.SetAction(XQueueCell.AskHelpSprite, () => city.HelpBuildingRequest(slot, "4", _ => UpdateQueueList()));
        else
            cell.SetAction(XQueueCell.AskHelpSprite, InviteToUnion);

        void InviteToUnion()
        {
            city.IsOpenedJoinUnionFlag = true;
            UIStrongestUnionJoin.Show(true);
            UpdateQueueList();
        }
    }

    private void AddDiamondCell()
    {
        if (Player.GetZubCityController().CombineDiamond is not { } production)
            return;
        var name = Text("build_name_B12");
        if (production.GetInt("end_time") is var end && end > Now)
            AddRunningCell("diamond", name, end,
                ConfigManager.Table("diamond_factory").GetInt(production.GetString("type") + ".time"))
                .SetAction(XQueueCell.ViewSprite, UIDiamondFactory.Show);
        else
        {
            AddFinishedCell("diamond", name,
                static () => Player.GetZubItemController()
                    .GetCombineDiamond(static _ => UIMgr.instance.ShowMessage("GEM_tips4")));
        }
    }

    private void AddForgingCell()
    {
        var forge = Player.Need<EquipController>();
        if (!forge.GetBuildForgingData(out var piece, out _, out var end, out var total))
            return;
        var name = piece.ItemCfg is null ? Localization.Get("build_name_B22") : piece.LocalizationNameWithLv;
        AddRunningCell("forge", name, end, total)
            .SetAction(XQueueCell.SpeedUpSprite, () => forge.SpeedBtnOnClick(null, true));
    }

    private void AddAlchemyCell()
    {
        for (var slot = 1; slot <= 3; slot++)
        {
            if (Store.GetSubJsonTree($"alchemy_data.{slot}") is not { } brew || brew.GetInt("end_time") == 0)
                continue;
            var name = Text("item_name_" + brew.GetString("id"));
            var end = brew.GetInt("end_time");
            var pos = slot;
            if (end > Now)
                AddRunningCell("MiniB29", name, end,
                    UIAlchemy.EssenceRow(brew.GetString("id")).GetInt("change_time"))
                    .SetAction(XQueueCell.ViewSprite, UIAlchemy.Show);
            else
                AddFinishedCell("MiniB29", name, () => Player.GetZubCityController().GetAlchemy(pos, UpdateQueueList),
                    NoTimeLeft);
            return;
        }
    }
}
