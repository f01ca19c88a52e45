namespace Movra.Game;

/// <summary>
/// Trains soldiers of the selected tier in a barracks, or opens the promotion of soldiers to a higher tier.
/// </summary>
public partial class UITrainingSoldier() : BarracksScreen("train")
{
    private const float MinSwipeDistance = 10;
    private const int ListWidth = 628;
    private const float SelectedScale = 1.24f;

    private List<string> m_tiers = [];
    private string m_selectedSoldier = "";
    private (int Attack, int Defence, int Life) m_maxStats;
    private float m_swipeStartX;
    private TaskObj? m_task;
    private bool m_isGuided;

    protected override int DurationSeconds => TroopTable.TrainingSeconds(m_selectedSoldier, curNum);

    private XList TierList => xWidget<XList>("list");

    /// <summary>Opens the training screen, or the promotion screen if the barracks is promoting soldiers.</summary>
    public static void Show(string slotId)
    {
        if (City.IsSoldierUpgrading(slotId, out var promotion, true))
        {
            var (from, to) = (promotion!.GetString("old_soldier_id"), promotion.GetString("soldier_id"));
            UISoldierUpgrade.Show(slotId, from, to, City.GetSoldierMaxValue());
        }
        else
            UIMgr.instance.ShowUI("TrainingSoldierUI", JsonTree.Create("build_idu", slotId));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        StopHeldTraining();
    }

    [Callable]
    public void RefreshSelectSoldier() => UpdateList(m_selectedSoldier);

    protected override void OnStart()
    {
        base.OnStart();
        BindActions();
        Store.SetPropertyChangeEventListener("lord", this, _ => AnimatePowerGain());
        RedrawOn(ShowSelected, "soldier_list");
        RedrawOn(UpdateRes, BagPath);
        RedrawOn(() => RedrawKeepingCount(UpdateTrainingPanel), "update_buff", "time_buff");
        xSubObject("ChangeSoldierDrag").SetPressListener((_, isPressed) => OnSwipe(isPressed));
        GuideActionManager.AddClickRect("btn_camp_train", xSubObject("TrainingBtn"));
        GuideActionManager.AddClickRect("btn_camp_Complete", xSubObject("FinishBtn"));
        GuideActionManager.AddClickRect("btn_camp_diamond_quick", xSubObject("DiamondTrainingBtn"));
    }

    protected override void Draw()
    {
        (m_isRequestPending, m_isPowerGainPending, m_task) = (false, false, null);
        ShowPower(false);
        var task = TaskManager.instance.waitTask;
        var isGuided = task is { type: (int)TASK_SUB_TYPE.TRAINING_SOLIDER }
            && TroopTable.Row(task.target).GetString("up_need_build") == Building.GetString("build_id");
        UpdateList(isGuided ? task!.target : WorkRecord?.GetString("soldier_id"));
        GuideToTaskButton(isGuided);
        CountUpPower();
        NextFrame(_ => NotifyGuide());
    }

    protected override void UpdateRes()
    {
        base.UpdateRes();
        var canUseItems = City.IsShowUseTrainSpeedUpItemBtn(m_selectedSoldier, curNum);
        SetActive("UseItemTrainingBtn", canUseItems);
        SetActive("SpeedTrainingBtn", !canUseItems);
    }

    private static string DescribeWork(JsonTree work) =>
        NameValue(work.GetInt("time") > Now ? "castle_production" : "queue_complete_4",
            $"{TroopTable.Name(work.GetString("soldier_id"))} ({NameValue("word_number", work.GetInt("num"))})");

    private bool IsTrainable(string id) => BuildingEffect.GetStringList("soldier_id").Contains(id);

    private bool CanPromote(string id) => GlobalManager.IS_NEW_MAP && City.GetUpgradeSoliderCount(id) > 0
        && TroopTable.HighestTier(id, BuildingEffect) is { } highest && highest != id;

    /// <summary>
    /// Lists the best tier of each soldier type, then lower tiers that can be promoted. Also lists and selects
    /// <paramref name="preferredTier"/>, even if it is still locked.
    /// </summary>
    private void UpdateList(string? preferredTier)
    {
        m_tiers = TroopTable.GetBestTiers(Building.GetInt("build_lv"));
        m_tiers.AddRange([.. BuildingEffect.GetStringList("soldier_id").Where(CanPromote).Except(m_tiers)]);
        if (preferredTier is { Length: > 0 } && !m_tiers.Contains(preferredTier))
            m_tiers.Add(preferredTier);
        m_maxStats =
            m_tiers.Select(TroopTable.Stats).Aggregate((Attack: 0, Defence: 0, Life: 0), static (best, stats) =>
            (Math.Max(best.Attack, stats.Attack), Math.Max(best.Defence, stats.Defence),
                Math.Max(best.Life, stats.Life)));
        TierList.Fill(m_tiers, (cell, id) =>
        {
            cell.Name = id;
            ShowTier(cell, id);
            cell.GetWidget<Button>("Root").SetListener(() => SelectTier(id));
            cell.GetWidget<Button>("upgrade_btn").SetListener(OpenPromotion);
        });
        // Make the list at least as wide as its panel, so that short lists are centred and long ones scroll.
        TierList.Object.Need<Widget>().Width = Math.Max(ListWidth, TierList.Sum(static cell => cell.Width));
        SelectTier(m_tiers.Find(id => id == preferredTier) ?? m_tiers.Find(IsTrainable)
            ?? m_tiers.FirstOrDefault(""));
    }

    private void SelectTier(string id)
    {
        m_selectedSoldier = id;
        foreach (var (cell, tier) in TierList.Select(static cell => cell.Object).Zip(m_tiers))
        {
            cell.Need("Root").SetScale(tier == id ? SelectedScale : 1);
            cell.SetActive("Select", tier == id);
            cell.SetActive("UpgradeArrow", CanPromote(tier));
            cell.SetActive("upgrade_btn", tier == id && CanPromote(tier));
            if (tier == id)
                xWidget<ScrollView>("SubPanel").Show(cell, instant: true);
        }
        ShowSelected();
        UpdateTrainingPanel();
    }

    private void ShowSelected() => ShowSoldier(m_selectedSoldier, m_maxStats, !IsTrainable(m_selectedSoldier));

    private void UpdateTrainingPanel()
    {
        if (ShowWork(DescribeWork, UpdateTrainingPanel))
            return;
        var maxNum = TroopTable.GetMaxBatchSize(BuildingEffect, Buffs.GetBuffValue(TroopTable.BatchSizeBuff));
        needRes = City.UpdateByBuff(m_selectedSoldier, TroopTable.Cost(m_selectedSoldier));
        SetCountRange(maxNum, m_heldTraining != null ? curNum
            : Player.GetTaskController().m_curTask is { type: (int)TASK_SUB_TYPE.TRAINING_SOLIDER } task
                && task.target == m_selectedSoldier
                ? task.targetNum : City.GetNumBySelfRes(needRes, maxNum));
        SetActive("Choice", IsTrainable(m_selectedSoldier));
        SetActive("SoldierUnlock", !IsTrainable(m_selectedSoldier));
        var buildingTitle = BuildingScreens.Title(TroopTable.Row(m_selectedSoldier).GetString("up_need_build"));
        SetText("Unlock",
            NameValue("lord_talents_9",
                $"{buildingTitle} Lv.{TroopTable.Row(m_selectedSoldier).GetInt("up_need_buildlv")}"));
    }

    private void OpenPromotion()
    {
        if (City.IsSoldierTraining(m_build_idu, true))
            ShowMessage($"{Text("msg_impossible_upgrade")} {DescribeWork(WorkRecord!)}");
        else
            UISoldierUpgrade.Show(m_build_idu, m_selectedSoldier,
                TroopTable.HighestTier(m_selectedSoldier, BuildingEffect)!, m_maxStats);
    }

    private void OnSwipe(bool isPressed)
    {
        var x = InputState.Current.PointerPosition.X;
        if (isPressed)
            m_swipeStartX = x;
        else if (Math.Abs(x - m_swipeStartX) > MinSwipeDistance
            && m_tiers.ElementAtOrDefault(
                m_tiers.IndexOf(m_selectedSoldier) - Math.Sign(x - m_swipeStartX)) is { } neighbour)
            SelectTier(neighbour);
    }

    private void GuideToTaskButton(bool isGuided)
    {
        m_isGuided = isGuided;
        PointAtNextButton();
        TaskManager.instance.waitTask = null;
        m_task = Player.GetTaskController().m_curTask;
    }

    /// <summary>
    /// Points at the button that the task needs next. Trained soldiers must be collected before new training can start.
    /// </summary>
    private void PointAtNextButton()
    {
        var nextButton = WorkRecord is null ? "TrainingBtn" : "FinishBtn";
        if (m_isGuided && xSubObject(nextButton).ActiveInHierarchy)
            PointAt(nextButton, ArrowDirection.RIGHT);
    }

    private void NotifyGuide()
    {
        var guide = GlobalManager.instance.guideMgr;
        guide?.TriggerGuide("EnterView", "view_building");
        if (xSubObject("FinishBtn").ActiveInHierarchy)
            guide?.TriggerGuide("RegisteredControl", "btn_camp_Complete");
        else
            guide?.TriggerGuide("EnterView", "view_camp");
    }
}
