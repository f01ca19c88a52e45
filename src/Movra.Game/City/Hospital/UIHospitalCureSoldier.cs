namespace Movra.Game;

/// <summary>
/// The hospital's screen. It shows the wounded, the cost of healing them, and the treatment in progress.
/// </summary>
public class UIHospitalCureSoldier : TroopScreen
{
    private const int PriceUpdateSeconds = 2;

    /// <summary>
    /// Id of the slot whose hospital is treating soldiers. If there is none, the slot of the hospital that was opened.
    /// All hospitals share the wounded.
    /// </summary>
    private string SlotId => City.SelectHospital()?.Keys.First() ?? m_build_idu;

    private static ZubHospitalController Hospital => Player.Need<ZubHospitalController>();

    /// <summary>How long the current treatment takes in all.</summary>
    internal static int TreatmentSeconds => TroopTable.Round(ApplySpeedBuff(City.GetTotalTreatTime()));

    private int TreatmentEnd => Store.GetInt($"maincity.building_list.{SlotId}.curetime");

    private bool isTreat => TreatmentEnd >= 1;

    private XTroopChoice Choice => xWidget<XTroopChoice>("Choice");

    private XSoldierRes CostView => xWidget<XSoldierRes>("ResInfo");

    private Toggle SelectAll => xWidget<Toggle>("dismissToggle");

    public static void Show(string slotId) =>
        City.GetUserSoldider(_ =>
            UIMgr.instance.ShowUI("HospitalCureSoldierUI", JsonTree.Create("build_idu", slotId)));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        TaskManager.instance.waitTask = null;
    }

    [Callable]
    public void UpdateList() => UpdateUI();

    [Callable]
    public void UpdateUI()
    {
        var wounded = TroopTable.GetCounts(City.SoldierList, "hurt");
        Choice.Fill(wounded, _ => UpdateConsume(), kind => UIDeleteSoldier.Show(
            kind.id, kind.count, () => City.GetUserSoldider(WhileOpen(_ => UpdateUI())), UIDeleteSoldier.Soldiers));
        foreach (var kind in wounded)
            Choice.Choose(kind.id, isTreat ? City.SoldierList.GetInt(kind.id + ".cnum") : kind.count);
        SelectAll.SetSilently(!isTreat && wounded.Count > 0);
        var capacity = City.GetBuildListInfoById(EnumBuildName.Hospital).Sum(static hospital => BuffRule.Capacity(
            TroopTable.GetBuildingEffect(EnumBuildName.Hospital, hospital.GetInt("build_lv")).GetInt("contain_ws_num"),
            Buffs.GetBuffValue("10_contain_ws_s")));
        SetText("totalInjury",
            Text("hospital_totalInjury") + NumberFormat.Fraction(wounded.Sum(static kind => kind.count), capacity));
        UpdateTreatingProgress();
    }

    protected override void OnStart()
    {
        base.OnStart();
        CostView.ResourcesChanged = UpdateConsume;
        RedrawOn(UpdateKeepingSelection, BuildingsPath, "soldier_list", "update_buff", "time_buff");
        OnTap("TreatBtn", () => Treat(0));
        OnTap("SpeedTreatBtn", () =>
        {
            if (isTreat)
                FinishTreatment(1);
            else
                Treat(1);
        });
        OnTap("TreatFinish", () => FinishTreatment(0));
        OnTap("ItemSpeedBtn",
            () => OfferSpeedUp(enItemType.HOSPITAL_SPEED_UP, TreatmentEnd, TreatmentSeconds, SlotId, (item, count) =>
                Hospital.AccelTreatSoldier(item, count, SlotId, (int)enItemType.HOSPITAL_SPEED_UP,
                    WhileOpen(_ => UpdateUI()))));
        OnTap("CloseBtn", CloseUI);
        SelectAll.Handlers.Add(OnSelectAll);
        GuideActionManager.ForceAddClickRect("TreatBtn", xSubObject("TreatBtn"));
        GuideActionManager.AddClickRect("Close", xSubObject("Close"));
    }

    protected override void Draw()
    {
        UpdateUI();
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.CURE_SOLDIER })
            PointAt("TreatBtn", ArrowDirection.NONE);
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "UIHospitalCureSoldier");
    }

    /// <summary>
    /// Called when a treatment or the wounded may have changed. Updates the screen but keeps the player's selection.
    /// </summary>
    private void UpdateKeepingSelection()
    {
        if (SelectAll.Value && Choice.IsAllChosen)
            UpdateUI();
        else
            Choice.RefillKeepingSelection(UpdateUI);
    }

    private static float ApplySpeedBuff(float seconds) =>
        ZubBuffController.CalSubBuffValue(seconds, Buffs.GetTotalBuffValue(TroopTable.HealingSpeedBuff));

    private void UpdateTreatingProgress()
    {
        var secondsLeft = TreatmentEnd - Now;
        var (isRunning, isChoosing, isIdle) =
            (secondsLeft > 0, !isTreat && !Choice.IsEmpty, !isTreat && Choice.IsEmpty);
        SetActive("Resources", isChoosing);
        SetActive("TreatBtn", isChoosing);
        SetActive("SpeedTreatBtn", isChoosing || isRunning);
        SetActive("TreatingProgress", isRunning);
        SetActive("ItemSpeedBtn", isRunning);
        SetActive("FinishBtnInfo", isTreat && !isRunning);
        SetActive("Tip", isIdle);
        SetActive("CloseBtn", isIdle);
        if (isTreat)
            Choice.Lock();
        if (!isRunning)
            return;
        var countdown = xWidget<XCountdown>("Time");
        xWidget<XProgressSlideBar>("ProgressBar")
            .StartProgress(secondsLeft, Math.Max(secondsLeft, TreatmentSeconds), false);
        countdown.StartCountdownTimer(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), PriceUpdateSeconds,
            () => SetText("needDiamondNum", Items.GetNeedDiamond("T", (int)ApplySpeedBuff(countdown.remainingSeconds))),
            UpdateUI);
    }

    private void UpdateConsume()
    {
        var seconds = (int)ApplySpeedBuff(TroopTable.GetHealOrRepairSeconds(Choice.Chosen));
        CostView.ShowTotals(TroopTable.HealOrRepairCost(Choice.Chosen, static share => (int)share), keepsCells: true);
        SetText("treatTime", NumberFormat.Duration(seconds));
        SetText("needDiamondNum", CostView.InstantPrice(seconds));
    }

    private void OnSelectAll(bool all)
    {
        if (!isTreat)
        {
            Choice.ChooseAll(all);
            return;
        }
        ShowMessage("hospital_treatmenting");
        SelectAll.SetSilently(false);
    }

    private void Treat(int type)
    {
        if (Choice.TotalChosen < 1)
        {
            ShowMessage("hospital_selectWounded");
            return;
        }
        if (type == 0 && !CostView.CheckAffordable())
            return;
        Hospital.TreatHurtSoldier(type, SlotId, Choice.Chosen, WhileOpen(_ =>
        {
            ShowMessage(type == 1 ? "hospital_treatmentC" : "hospital_treatmenting");
            UpdateUI();
            Refresh("UIMainUI");
        }), true);
    }

    private void FinishTreatment(int type) => Hospital.TreatSoldierFinish(type, SlotId, WhileOpen(reply =>
    {
        var isFinished = !reply.ContainsKey("error");
        if (isFinished)
            ShowMessage("hospital_treatmentC");
        if (isFinished || type == 1)
            UpdateUI();
        else
            CloseUI();
    }), true);
}
