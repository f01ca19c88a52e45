namespace Movra.Game;

/// <summary>Work in the city, beside that of the builders.</summary>
public partial class UIMain
{
    // Kinds of speed-up items.
    private const int RepairItems = 150;
    private const int TrapItems = 151;

    private static readonly string[] s_barracks = ["41", "42", "43", "44"];

    private void AddWallCells()
    {
        var city = Player.GetZubCityController()!;
        if (city.Wall_data?.GetSubJsonTree("repair_data") is { } repair && repair.GetInt("end_time") is var repaired && repaired - Now >= 1)
        {
            AddRunning(Text("queue_info_10", repair.GetInt("num")), repaired, OpenBuilding,
                () => SpeedUp(RepairItems, "repair", repaired, repair.GetInt("total_time"), city.SetRepairDataEndTime));
        }
        if (city.GetTrapdata is not { } traps || traps.GetSubJsonTree("traps_list").GetFirstPair() is not { Key: var trap } || traps.GetInt("end_time") is var end && end <= Now)
            return;
        var name = Text(ConfigManager.GetConfig("soldier", trap)?.GetString("name") ?? "");
        AddRunning(name + traps.GetInt("num").ToString(CultureInfo.InvariantCulture), end, OpenBuilding,
            () => SpeedUp(TrapItems, "train", end, end - traps.GetInt("start_time"), city.SetTrainDataEndTime),
            () =>
            {
                city.addTreatData();
                UIMgr.instance.OnEvent("CityDefenseWallUI", "UpdateUI");
                UIMgr.instance.OnEvent("TrapWorkShop1UI", "UpdateUI");
            });
    }

    private static void SpeedUp(int type, string work, int end, int total, Action<int> setEnd) => UIUseSpeedItem.Show(
        type, end, total, work,
        choice => Player.GetZubItemController()!.UseSpeedItems(
            choice.GetString("itemId"), choice.GetInt("use_num"), 2, work, "", reply => setEnd(reply.GetInt("extra.endTime")), type),
        can_use_free_time: false, can_use_all_speed_item: true);

    /// <summary>Barracks train soldiers or promote them.</summary>
    private void AddTroopCells()
    {
        foreach (var (slot, value) in Player.GetZubCityController()!.BuildingList ?? JsonTree.Empty)
        {
            if (!s_barracks.Contains(slot) || value is not JsonTree barracks)
                continue;
            if (barracks.GetSubJsonTree("train") is { } training)
                AddTraining(slot, training);
            else if (barracks.GetSubJsonTree("upgrade") is { IsEmpty: false } promotion)
                AddPromotion(slot, promotion);
        }
    }

    private void AddTraining(string slot, JsonTree training)
    {
        var (soldier, end) = (Text("arms_name_" + training.GetString("soldier_id")), training.GetInt("time"));
        if (end > Now)
        {
            AddRunning($"{soldier}: {training.GetInt("num")}", end, View, () => Open("TrainingSoldierUI", "build_idu", slot), TellTrained);
            return;
        }
        var news = $"{soldier}: {Text("queue_complete_4")}";
        AddFinished(news, () => Player.GetZubCityController()!.TrainSoldierBuildingEnd(0, slot, reply =>
        {
            UpdateQueueList();
            if (reply.GetString("error") != "msg_code_412")
                UIMgr.instance.ShowMessage(news);
        }));
    }

    private void AddPromotion(string slot, JsonTree promotion)
    {
        var city = Player.GetZubCityController()!;
        var (id, end) = (promotion.GetString("soldier_id"), promotion.GetInt("time"));
        var soldier = Text("arms_name_" + id);
        if (end > Now)
        {
            AddRunning($"{soldier}: {promotion.GetInt("num")}", end, View, () =>
            {
                var (atk, def, hp) = city.GetSoldierMaxValue();
                Open("SoldierUpgradeUI", "soldierId", promotion.GetString("old_soldier_id"), "upgradeSoldierId", id,
                    "maxAtk", atk, "maxDef", def, "maxHp", hp, "build_idu", slot);
            }, TellTrained);
            return;
        }
        var news = $"{soldier}: {Text("msg_soldier_upgraded")}";
        AddFinished(news, () => city.FinishSoldierUp(slot, 0, _ =>
        {
            UpdateQueueList();
            UIMgr.instance.ShowMessage(news);
        }));
    }

    private static void TellTrained() => Player.FireEvent("solider_trainFinish", JsonTree.Empty);

    private void AddShelterCell()
    {
        if (Store.GetInt("shelter_data.end_time") is var end && end > Now)
            AddRunning(Text("queue_info_6"), end, View, static () => Open("RefugeBuildingInfoUI", "build_idu", Player.GetZubCityController()!.GetBuildIduById("B31")));
    }

    private void AddHospitalCell()
    {
        var city = Player.GetZubCityController()!;
        if (city.SelectHospital().GetFirstPair() is not { Key: var slot, Value: JsonTree hospital })
            return;
        var end = hospital.GetInt("curetime");
        if (end <= Now)
        {
            AddFinished(Text("hospital_treatmentC"), () => Player.GetComponent<ZubHospitalController>()!.TreatSoldierFinish(0, slot, reply =>
            {
                if (reply.GetString("error") != "msg_code_4")
                    UIMgr.instance.ShowMessage("hospital_treatmentC");
            }, true));
            return;
        }
        var name = Text("hospital_treatmenting");
        var isInUnion = Player.GetUnionController()!.isJoinUnion;
        if (hospital.GetInt("help") == 1 || (!isInUnion && city.IsOpenedJoinUnionFlag))
            AddRunning(name, end, OpenBuilding, () => Open("HospitalCureSoldierUI", "build_idu", slot));
        else if (isInUnion)
            AddRunning(name, end, AskHelp, () => city.HelpBuildingRequest(slot, "4", _ => UpdateQueueList()));
        else
            AddRunning(name, end, AskHelp, InviteToUnion);

        void InviteToUnion()
        {
            city.IsOpenedJoinUnionFlag = true;
            Open("StrongestUnionJoinUI");
            UpdateQueueList();
        }
    }

    private void AddDiamondCell()
    {
        if (Player.GetZubCityController()!.CombineDiamond is not { } production)
            return;
        var name = Text("build_name_B12");
        if (production.GetInt("end_time") is var end && end > Now)
            AddRunning(name, end, View, static () => Open("DiamondFactoryUI"));
        else
            AddFinished(name, static () => Player.GetZubItemController()!.GetCombineDiamond(static _ => UIMgr.instance.ShowMessage("GEM_tips4")));
    }

    private void AddForgingCell()
    {
        if (Player.GetComponent<EquipController>()!.GetBuildForgingData(out var name, out var end))
            AddRunning(name, end, OpenBuilding, static () => Player.GetComponent<EquipController>()!.SpeedBtnOnClick(null, true));
    }

    private void AddAlchemyCell()
    {
        for (var slot = 1; slot <= 3; slot++)
        {
            if (Store.GetSubJsonTree($"alchemy_data.{slot}") is not { } brew || brew.GetInt("end_time") == 0)
                continue;
            var (name, end, pos) = (Text("item_name_" + brew.GetString("id")), brew.GetInt("end_time"), slot);
            if (end > Now)
                AddRunning(name, end, View, static () => Open("AlchemyUI"));
            else
                AddFinished(name, () => Player.GetZubCityController()!.GetAlchemy(pos, UpdateQueueList));
            return;
        }
    }
}
