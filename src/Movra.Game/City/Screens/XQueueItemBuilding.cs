namespace Movra.Game;

/// <summary>The cell of a construction queue. It shows the running construction, or that the builder is free.</summary>
public class XQueueItemBuilding : XQueueItemBase
{
    public const string Icon = "build";
    public const string IdleText = "Maincity_252";

    private const int SpeedUpKind = 15;

    public override void ShowUI()
    {
        if (!Object.ActiveInHierarchy)
            return;
        base.ShowUI();
        RunAndLogErrors(() =>
        {
            if (data is { } work)
                ShowWork(work);
            else
                ShowIdle(QueueItemType.Building, Icon, IdleText, static () => { });
        });
    }

    public override void UpdateUI(XEvent e)
    {
        if (e != XEvent.Empty && e.ps.GetInt("type") != (int)QueueItemType.Building)
            return;
        var slot = data?.GetString("buildQueue.build_idu") ?? "";
        var isBusy = data is not null && Now < data.GetInt("buildQueue.time");
        Player.GetGuideController().SetHandleState("queue.build", !isBusy);
        // Updates the whole list, because it may already have a cell for another idle builder.
        if (data is not null && !isBusy)
            NextFrame(static _ => UIMgr.instance.OnEvent("UIMainUI", nameof(UIMain.UpdateQueueList)));
        data = isBusy
            ? JsonTree.Create("buildQueue", City.GetBuildQueueData(slot), "building", City.GetBuildByIdu(slot))
            : null;
    }

    public override void ShowArrwo(XEvent e)
    {
        if (e.ps.GetInt("type") != (int)QueueItemType.Building || !e.ps.GetBool("isShow") || data is null)
            return;
        var (requestedSlot, ownSlot) = (e.ps.GetString("idu"), data.GetString("buildQueue.build_idu"));
        Log.Info($"XQueueItemBuilding Arrow  {requestedSlot} {ownSlot}");
        if (requestedSlot != "" && requestedSlot == ownSlot)
            ShowArrowToTarget();
    }

    private void ShowWork(JsonTree work)
    {
        work["type"] = (int)QueueItemType.Building;
        var start = work.GetInt("buildQueue.start_time");
        var end = work.GetInt("buildQueue.time");
        var slot = work.GetString("buildQueue.build_idu");
        var (level, type) = (work.GetInt("building.build_lv"), work.GetString("building.build_id"));
        Cell.ShowRunning(Icon, $"{Localization.Get("build_name_" + type)} Lv.{level + 1}", end - Now, end - start);
        var state = StartCountdown(end - Now, Refresh) ? UpgradeButtonState.Free : City.GetUpgradeBuildBtnState(slot);
        switch (state)
        {
            case UpgradeButtonState.SpeedUp:
                Cell.SetAction(XQueueCell.SpeedUp,
                    () => UIUseSpeedItem.Show(SpeedUpKind, end, end - start, slot, SpeedUp, true, true));
                break;
            case UpgradeButtonState.Free:
                Cell.SetAction(XQueueCell.FreeSprite, () => City.FreeBuildBuilding(slot, level, 1, null));
                break;
            case UpgradeButtonState.Help:
                Cell.SetAction(XQueueCell.AskHelp, () => City.HelpBuildingRequest(slot, "1", null));
                break;
            case UpgradeButtonState.JoinUnion:
                OfferToJoinUnion();
                break;
        }
        GuideActionManager.ForceAddClickRect($"queue_build_{slot}_{level + 1}_speed", Cell.button);
        RequestArrow(QueueItemType.Building, QueueItemType.None_AlreadyShow_Tech,
            JsonTree.Create("isShow", true, "type", (int)QueueItemType.Building, "idu", slot));

        void SpeedUp(JsonTree choice) => City.AccelBuildingUpgrade(
            choice.GetString("itemId"), choice.GetInt("use_num"), slot, SpeedUpKind, new XUIEventCallback(this, null));
    }
}
