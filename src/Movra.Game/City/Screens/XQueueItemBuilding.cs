/*
 * Draws a builder's cell from the job tree in `data`, whose "buildQueue" branch holds the slot and
 * times and whose "building" branch holds the type and level. Assigning `data` runs ShowUI, which
 * draws either the idle state or the construction. Countdowns and update events lead to UpdateUI,
 * which reloads both branches from the city controller and assigns `data` again, so the cell
 * redraws itself.
 */
namespace Movra.Game;

/// <summary>The cell of a builder. It shows the running construction, or that the builder is free.</summary>
public class XQueueItemBuilding : XQueueItemBase
{
    public const string Icon = "build";
    public const string IdleText = "Maincity_252";

    private const int SpeedUpItemType = 15;

    /// <summary>
    /// Repeats the base method's check, because the return there leaves only the base method.
    /// Drawing errors are logged, so they don't reach whoever assigned `data`.
    /// </summary>
    public override void ShowUI()
    {
        if (!Object.ActiveInHierarchy)
            return;
        base.ShowUI();
        RunAndLogErrors(() =>
        {
            if (data is { } construction)
                ShowConstruction(construction);
            else
                ShowIdle(QueueItemType.Building, Icon, IdleText, static () => { });
        });
    }

    public override void UpdateUI(XEvent e)
    {
        // Refresh passes XEvent.Empty, which has to get past the type filter.
        if (e != XEvent.Empty && e.ps.GetInt("type") != (int)QueueItemType.Building)
            return;
        var slotId = data?.GetString("buildQueue.build_idu") ?? "";
        // The end second already counts as finished: with an end time of 100, the cell is busy at
        // 99 and idle at 100.
        var isBusy = data is not null && Now < data.GetInt("buildQueue.time");
        Player.GetGuideController().SetHandleState("queue.build", !isBusy);
        // Update the whole list, because free builders share one cell, which it may already contain.
        if (data is not null && !isBusy)
            NextFrame(static _ => UIMgr.instance.OnEvent("UIMainUI", nameof(UIMain.UpdateQueueList)));
        data = isBusy
            ? JsonTree.Create("buildQueue", City.GetBuildQueueData(slotId), "building", City.GetBuildByIdu(slotId))
            : null;
    }

    public override void ShowArrwo(XEvent e)
    {
        if (e.ps.GetInt("type") != (int)QueueItemType.Building || !e.ps.GetBool("isShow") || data is null)
            return;
        var (requestedSlotId, ownSlotId) = (e.ps.GetString("idu"), data.GetString("buildQueue.build_idu"));
        Log.Info($"XQueueItemBuilding Arrow  {requestedSlotId} {ownSlotId}");
        // Without the first check, an empty requested id would match a cell whose own id is empty.
        if (requestedSlotId != "" && requestedSlotId == ownSlotId)
            ShowArrowToTarget();
    }

    private void ShowConstruction(JsonTree construction)
    {
        // ShowArrowToTarget reads this value from `data` later; a reloaded tree doesn't have it
        // yet.
        construction["type"] = (int)QueueItemType.Building;
        var startTime = construction.GetInt("buildQueue.start_time");
        var endTime = construction.GetInt("buildQueue.time");
        var slotId = construction.GetString("buildQueue.build_idu");
        var (level, type) = (construction.GetInt("building.build_lv"), construction.GetString("building.build_id"));
        // The building keeps its old level while under construction, so level 4 is shown as
        // "Lv.5".
        Cell.ShowRunning(Icon, $"{Localization.Get("build_name_" + type)} Lv.{level + 1}", endTime - Now,
            endTime - startTime);
        // StartCountdown also starts the timer, so it must run first in either case. With 300 free
        // seconds, 300 seconds left gives Free, while at 301 the city controller decides.
        var state = StartCountdown(endTime - Now, Refresh)
            ? UpgradeButtonState.Free : City.GetUpgradeBuildBtnState(slotId);
        switch (state)
        {
            case UpgradeButtonState.SpeedUp:
                Cell.SetAction(XQueueCell.SpeedUpSprite,
                    () => UIUseSpeedItem.Show(SpeedUpItemType, endTime, endTime - startTime, slotId, SpeedUp, true,
                        true));
                break;
            case UpgradeButtonState.Free:
                Cell.SetAction(XQueueCell.FreeSprite, () => City.FreeBuildBuilding(slotId, level, 1, null));
                break;
            case UpgradeButtonState.Help:
                Cell.SetAction(XQueueCell.AskHelpSprite, () => City.HelpBuildingRequest(slotId, "1", null));
                break;
            case UpgradeButtonState.JoinUnion:
                OfferToJoinUnion();
                break;
        }
        GuideActionManager.ForceAddClickRect($"queue_build_{slotId}_{level + 1}_speed", Cell.button);
        // An arrow already removed from research doesn't block this one.
        RequestArrow(QueueItemType.Building, QueueItemType.None_AlreadyShow_Tech,
            JsonTree.Create("isShow", true, "type", (int)QueueItemType.Building, "idu", slotId));

        void SpeedUp(JsonTree choice) => City.AccelBuildingUpgrade(
            choice.GetString("itemId"), choice.GetInt("use_num"), slotId, SpeedUpItemType,
            new XUIEventCallback(this, null));
    }
}
