namespace Movra.Game;

// Forge jobs. The forge makes or upgrades one piece at a time. The piece is in the bag while the job is still running,
// and already has the item id of the finished piece.
public partial class EquipController
{
    /// <summary>
    /// The ways to pay for a forge job: gold, which takes time, or diamonds, which finish the job at once.
    /// </summary>
    public const int PayGold = 1, PayDiamonds = 2;

    private const string ForgeTimer = "Forging";
    private const string ForgeQueue = "forging";
    private const int HighestGradeTaskId = 18;

    private string ForgeSlotId => City.GetBuildIduById(ForgeBuildingId);
    private string ForgePath => "maincity.building_list." + ForgeSlotId;

    /// <summary>Reduces a forging time from the tables by the bonus of the forge's current level.</summary>
    public static int GetRealForgeTime(int config_time)
    {
        var level = GlobalManager.main_actor!.GetZubCityController().GetBuildLv(ForgeBuildingId);
        return (int)ZubBuffController.CalSubBuffValue(
            config_time, ConfigManager.Row("building", ForgeBuildingId).GetFloat($"{level}.effect.forging_time"));
    }

    /// <summary>Whether the forge is unlocked and built.</summary>
    public bool CheckForge(bool show_message)
    {
        var isUnlocked = Features.CheckFeatureIsUnlock(ForgeBuildingId);
        if (isUnlocked && ForgeSlotId.Length > 0)
            return true;
        if (show_message)
            UIMgr.instance.ShowMessage(isUnlocked
                ? Localization.Get("msg_forging_tips1") : Features.GetUnlockTip(ForgeBuildingId));
        return false;
    }

    public JsonTree GetB22BuildData() => City.GetBuildById(ForgeBuildingId) ?? new JsonTree();

    public bool GetBuildForgingData(out LordEquipData equip) => GetBuildForgingData(out equip, out _, out _, out _);

    /// <summary>Whether a piece is being forged.</summary>
    /// <param name="sec">The remaining seconds.</param>
    /// <param name="count_time">The whole duration of the job in seconds.</param>
    public bool GetBuildForgingData(out LordEquipData equip, out int sec, out int end_time, out int count_time)
    {
        var forge = City.GetBuildById(ForgeBuildingId);
        equip = default;
        sec = 0;
        end_time = forge?.GetInt("eq_f_t") ?? 0;
        count_time = 0;
        if (end_time <= Now)
            return false;
        var idu = forge!.GetString("eq_f_idu");
        equip = GetEquipByIduInBag(idu) with { Idu = idu };
        (sec, count_time) = (end_time - Now, GetRealForgeTime(equip.AdvanceConfig.GetInt("forging_time")));
        return true;
    }

    /// <summary>
    /// Forges a new piece. The server only accepts pieces of the lowest grade; higher grades are made by upgrading.
    /// </summary>
    public void EquipForging(int type, string id, UIEventCallback? cb, bool show_message)
    {
        if (!CheckEquipCanUpgrade(id, out var errorKey, type, false, false))
        {
            ShowForgeError(errorKey, GetEquipAdvanceCfg(id, false), show_message);
            return;
        }
        RequestForgeJob("ItemAction.equipForging", JsonTree.Create("type", type, "eq_id", id), reply =>
        {
            ShowMessage("word_ForgingDone", show_message && type == PayDiamonds);
            var idu = reply.GetString("eq_idu");
            SetEquipForgeDataToBuild(idu, reply.GetInt("end_time"),
                new JsonTree { ["lord.equip_bag." + idu] = JsonTree.Create("id", id) });
            cb?.Invoke(reply);
        });
    }

    public void EquipUpgrade(int type, string id, UIEventCallback? cb, bool show_message) =>
        EquipUpgradeByIdu(type, id, GetEquipIdu(id), cb, show_message);

    /// <summary>
    /// Upgrades an owned piece to its next grade. If the piece is worn, the player first has to agree to take it off.
    /// </summary>
    public void EquipUpgradeByIdu(int type, string id, string? idu, UIEventCallback? cb, bool show_message)
    {
        if (!CheckEquipCanUpgrade(id, out var errorKey, type, true, false))
            ShowForgeError(errorKey, GetEquipAdvanceCfg(id, true), show_message);
        else if (string.IsNullOrEmpty(idu))
            GlobalManager.LogException(new ArgumentException("idu == null"));
        else if (GetEquipOnPosition(idu) is not InBag and var site)
            UIMgr.instance.ShowOKCancelMessageBox(
                Localization.Get("Forging_takeOff_tips1"), () => OffLordEquip(site, idu, _ => Send(idu)), null);
        else
            Send(idu);

        void Send(string idu) =>
            RequestForgeJob("ItemAction.equipUpgrade", JsonTree.Create("type", type, "equip_idu", idu), reply =>
            {
                ShowMessage("word_elevationS", show_message && type == PayDiamonds);
                SetEquipForgeDataToBuild(
                    idu, reply.GetInt("end_time"),
                    new JsonTree { [$"lord.equip_bag.{idu}.id"] = GetLordEquipInCfg(id).NextLvEquipId });
                cb?.Invoke(reply);
            });
    }

    /// <summary>Opens the dialog with items that speed up the forge.</summary>
    public void SpeedBtnOnClick(UIEventCallback? cb, bool show_message)
    {
        const int type = (int)enItemType.FORGE_SPEED;
        if (GetBuildForgingData(out _, out _, out var end, out var seconds))
            UIUseSpeedItem.Show(type, end, seconds, ForgeQueue, Use, false, true);

        void Use(JsonTree choice) =>
            UseSpeedItemForForging(choice.GetString("itemId"), choice.GetInt("use_num"), cb, type, show_message);
    }

    public void UseSpeedItemForForging(string itemId, int use_num, UIEventCallback? cb, int type, bool show_message) =>
        Items.UseSpeedItems(itemId, use_num, 2, ForgeQueue, "", reply =>
        {
            var end = reply.GetInt("extra.endTime");
            ShowMessage("word_ForgingDone", show_message && Now >= end);
            SetEquipForgeTimeToBuild(end);
            cb?.Invoke(reply);
        }, type);

    private void RequestForgeJob(string action, JsonTree form, UIEventCallback onSuccess) =>
        GlobalManager.requestMgr.Request(action, form, (_, _, status, reply) =>
        {
            if (status == "ok")
            {
                onSuccess(reply);
                return;
            }
            ShowMessage(status);
            // This error means that the forge is still busy, so the stored end time was wrong.
            if (status == "msg_code_301" && Store.GetString(ForgePath + ".eq_f_idu").Length > 0)
                SetEquipForgeTimeToBuild(reply.GetInt("info.end_time"));
        }, isHandleError: true);

    /// <param name="changes">Store changes for the piece itself, applied together with those for the forge.</param>
    private void SetEquipForgeDataToBuild(string eq_idu, int end_time, JsonTree changes)
    {
        TimerMgr.instance.SetEndTimeTimer(this, ForgeTimer, end_time, () => SetEquipForgeTimeToBuild(0));
        changes[ForgePath + ".eq_f_idu"] = eq_idu;
        changes[ForgePath + ".eq_f_t"] = $"{end_time}";
        Store.UpdatePropertySet(changes);
        UpdateSevenDayTask();
    }

    private void SetEquipForgeTimeToBuild(int end_time)
    {
        if (end_time > 0)
        {
            TimerMgr.instance.SetEndTimeTimer(this, ForgeTimer, end_time, () =>
            {
                ShowMessage("word_ForgingDone");
                SetEquipForgeTimeToBuild(0);
            });
        }
        Store.UpdatePropertySet(new JsonTree { [ForgePath + ".eq_f_t"] = $"{end_time}" });
    }

    private void UpdateSevenDayTask()
    {
        var highestGrade =
            GetLordEquipBag(ELordEquipType.ALL).CountBy(static piece => piece.AdvanceConfig.GetInt("grade"))
            .OrderBy(static grade => grade.Key).LastOrDefault();
        if (highestGrade is { Key: >= 1, Value: 1 })
            Object.GetZubActivityController().UpdateSevenDayTaskProgress(HighestGradeTaskId, highestGrade.Key, false);
    }
}
