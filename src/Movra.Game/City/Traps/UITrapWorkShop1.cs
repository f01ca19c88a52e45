/*
 * Shows the traps in a fixed grid of tiers, locked or with their number, and below it the progress
 * of the current building job. UpdateUI names each cell after its trap id, which Draw relies on to
 * find the target of a waiting task and scroll to it. Tapping an unlocked trap opens
 * UITrapWorkShop, and a locked one tells which wall level it needs. Changes to the wall or the
 * buildings in the store run UpdateUI again.
 */
namespace Movra.Game;

/// <summary>Lists all traps by tier and shows the traps that are being built.</summary>
public class UITrapWorkShop1 : TroopScreen
{
    private const string WorkName = "train";
    /// <summary>
    /// Together these give the 15 trap ids T1 to T15 that UpdateUI generates, so changing either
    /// one shifts which trap falls into which tier.
    /// </summary>
    private const int TierCount = 5, TrapsPerTier = 3;

    private XList Tiers => xWidget<XList>("list");

    public static void Show(string build_id, string build_lv) =>
        UIMgr.instance.ShowUI("TrapWorkShop1UI", JsonTree.Create("build_id", build_id, "build_lv", build_lv));

    /// <summary>Returns the first level of the wall that unlocks a trap, or -1 if no level does.</summary>
    public int GetUnlockLv(string trap_id)
    {
        var levels = ConfigManager.GetConfig("building", Args.GetString("build_id")) ?? JsonTree.Empty;
        // Takes the first matching key in the order of the configuration, so the result is the
        // lowest level only as long as the levels are listed in ascending order.
        return levels.Keys.FirstOrDefault(level =>
            levels.GetStringList(level + ".effect.trap_id").Contains(trap_id)) is { } first
            ? int.Parse(first, CultureInfo.InvariantCulture)
            : -1;
    }

    /// <summary>Updates the list. Existing cells are reused, so the list keeps its scroll position.</summary>
    [Callable]
    public void UpdateUI()
    {
        Tiers.Resize(TierCount);
        for (var tier = 0; tier < TierCount; tier++)
        {
            Tiers[tier].Object.SetText("tier", Text("Rampart_66", tier + 1));
            var cells = Tiers[tier].GetWidget<XList>("trap_list");
            cells.Resize(TrapsPerTier);
            // Ids run on across the tiers: the first cell of the second tier has tier 1 and i 0,
            // which gives 1 * 3 + 0 + 1, so T4.
            for (var i = 0; i < TrapsPerTier; i++)
                UpdateTrap(cells[i].Object, $"T{tier * TrapsPerTier + i + 1}");
        }
        UpdateProgress();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("CancelWork", static () =>
            UIMgr.instance.ShowOKCancelMessageBox(Text("Rampart_27"), static () => City.CancelTrainTraps(null), null));
        OnTap("UseItem", SpeedUp);
        RedrawOn(UpdateUI, "wall_data", BuildingsPath);
    }

    protected override void Draw()
    {
        // Has to run first, because FindChild looks for a cell by the trap id that UpdateTrap
        // gives it as name.
        UpdateUI();
        var taskTrap = TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.Train_Trap } task
            ? FindChild(task.target)
            : null;
        // Without a task target the list scrolls to the first tier. The waiting task is left in
        // place for UITrapWorkShop, which takes its target count from it.
        xWidget<ScrollView>("scroll").Show(taskTrap ?? Tiers[0].Object, instant: true);
        if (taskTrap != null)
            PointAt(taskTrap.Name, ArrowDirection.RIGHT);
    }

    private static void SpeedUp()
    {
        if (City.GetTrapdata is not { } job)
            return;
        // The job stores its start and end but no total, so the full duration is the difference of
        // the two.
        var end = job.GetInt("end_time");
        OfferSpeedUp(enItemType.TRAP_SPEED_UP, end, end - job.GetInt("start_time"), WorkName, static (item, count) =>
            Items.UseSpeedItems(item, count, 2, WorkName, "", static reply =>
            {
                City.SetTrainDataEndTime(reply.GetInt("extra.endTime"));
                // If the items finish the job outright, the wall data is updated through City as
                // well, not just the end time.
                if (Now >= reply.GetInt("extra.endTime"))
                    City.UpdateWallData();
            }, (int)enItemType.TRAP_SPEED_UP));
    }

    private void UpdateTrap(SceneObject cell, string id)
    {
        // Decided by the wall's present effect and captured by the tap listener below, so it is
        // renewed only when UpdateUI runs again after an upgrade.
        var isUnlocked = WallEffect.GetStringList("trap_id").Contains(id);
        cell.Name = id;
        cell.GetWidget<Sprite>("Icon").SetSpriteName("H" + id);
        cell.SetText("name", TroopTable.Name(id));
        cell.SetText("num", isUnlocked ? City.GetTrapnum(id) : "");
        cell.SetActive("lock", !isUnlocked);
        cell.GetComponent<Sprite>().SetGrey(!isUnlocked);
        cell.GetComponent<Button>().SetListener(() =>
        {
            // The number of traps is read at the time of the tap. For a locked trap, -1 from
            // GetUnlockLv leads to a general message without a level.
            if (isUnlocked)
                UITrapWorkShop.Show(id, NumberFormat.ToInvariant(City.GetTrapnum(id)), WallEffect.GetInt("trap_num"));
            else
                ShowMessage(GetUnlockLv(id) is >= 0 and var level ? Text("msg_deblock_defense", level) : "word_locked");
        });
    }

    private void UpdateProgress()
    {
        var trapCount = TroopTable.GetTotalCount(Store.GetSubJsonTree("wall_data.traps_list"), "sum");
        // Without a job the end time counts as 0, which makes the result negative and shows the
        // tip instead of a countdown.
        var secondsLeft = (City.GetTrapdata?.GetInt("end_time") ?? 0) - Now;
        SetText("trap_sum", NameValue("trap_num", NumberFormat.Fraction(trapCount, WallEffect.GetInt("trap_num"))));
        SetActive("tips", secondsLeft <= 0);
        xWidget<XTimeUpgressProgressBar>("TimeUpgradeProgress").SeTraptProgressInfo(City);
        // The countdown calls this method again when it ends, so the tip returns and the trap
        // count is refreshed.
        if (secondsLeft > 0)
            xWidget<XCountdown>("xcountDown").StartCountdown(secondsLeft, UpdateProgress);
    }
}
