/*
 * Lets the player choose how many traps of one type to build, within the room left on the wall,
 * and starts normal or instant building. Draw fills in the fixed details of the trap and the
 * starting count. Later store changes go through UpdateUI, which keeps the chosen count unless
 * traps were destroyed. Both end in UpdateCounts, which sets the selector's range and passes it
 * UpdateCosts as callback for the time and price.
 */
namespace Movra.Game;

/// <summary>Lets the player build traps of one type.</summary>
public class UITrapWorkShop : TroopScreen
{
    /// <summary>
    /// Pairs the text key of each stat with the path of its value in the trap's configuration row,
    /// in display order.
    /// </summary>
    private static readonly (string Key, string Column)[] s_stats =
    [
        ("strength", "strength"), ("atk_p", "property.atk_p"), ("def_p", "property.def_p"), ("hp_max", "property.hp"),
        ("def_m", "property.def_m"), ("word_ran_h", "property.ran_h"), ("word_spd_a", "property.spd_a"),
    ];

    private XNumSelectProcessBar m_countSelector = null!;
    /// <summary>
    /// The price last shown by UpdateCosts, which BuildTraps passes on for confirmation through a
    /// lambda.
    /// </summary>
    private int m_need_diamond;

    private string trap_id => Args.GetString("trap_id");

    /// <summary>
    /// The number of traps that the wall can hold. An upgrade of the wall may have increased it since the screen was
    /// opened.
    /// </summary>
    private int MaxTraps => Math.Max(Args.GetInt("totalTrapNum"), WallEffect.GetInt("trap_num"));

    /// <summary>The number of traps that can still be added to the wall.</summary>
    private int MaxNewTraps => Math.Max(0, MaxTraps - City.GetAllTrapSum());

    public static void Show(string trap_id, string trap_num, int totalTrapNum) =>
        UIMgr.instance.ShowUI("TrapWorkShopUI",
            JsonTree.Create("trap_id", trap_id, "trap_num", trap_num, "totalTrapNum", totalTrapNum));

    /// <param name="destroyed">Set if traps were destroyed. The selected count is then reset to 1.</param>
    [Callable]
    public void UpdateUI(object? destroyed = null) => UpdateCounts(destroyed is JsonTree ? 1 : m_countSelector.curNum);

    protected override void OnStart()
    {
        base.OnStart();
        // The selector has to exist before the first draw or store change, as UpdateUI and
        // UpdateCounts both use it.
        m_countSelector = Object.SetUpCountSelector();
        OnTap("TrainingBtn", () => BuildTraps(0));
        OnTap("SpeedTrainingBtn", () => BuildTraps(1));
        OnTap("DestroyBtn",
            () => UIDestroyTrap.Show(trap_id, NumberFormat.ToInvariant(City.GetTrapnum(trap_id)), UIDestroyTrap.Ready));
        RedrawOn(() => UpdateUI(), "user_info.score", "wall_data", BuildingsPath, "update_buff");
    }

    protected override void Draw()
    {
        var row = TroopTable.Row(trap_id);
        SetText("TrapName", TroopTable.Name(trap_id));
        SetText("restrain", Text(row.GetString("restrain_arm")));
        xWidget<Sprite>("TrapIcon").SetSpriteName("H" + trap_id);
        xWidget<XList>("list").FillNameValues(s_stats.Select(stat => (stat.Key, row.GetString(stat.Column))));
        var task = TaskManager.instance.waitTask;
        // A waiting task counts only if it asks for this very trap; its target number then becomes
        // the starting count instead of 1.
        var isTaskTarget = task is { type: (int)TASK_SUB_TYPE.Train_Trap } && task.target == trap_id;
        UpdateCounts(isTaskTarget ? task!.targetNum : 1);
        if (isTaskTarget)
        {
            PointAt("TrainingBtn", ArrowDirection.RIGHT);
            // Cleared once the arrow is shown, so that it appears only once. A task for another
            // trap stays waiting.
            TaskManager.instance.waitTask = null;
        }
    }

    /// <summary>
    /// Recomputes the room on the wall each time: with a capacity of 500 and 480 traps in total, at
    /// most 20 can be chosen. A full wall gives 0, never a negative maximum.
    /// </summary>
    private void UpdateCounts(int count)
    {
        SetText("TrapNum", City.GetTrapnum(trap_id));
        SetText("Sum", $"/{MaxNewTraps:N0}");
        m_countSelector.SetUpWithMinimumOne(MaxNewTraps, count, UpdateCosts);
    }

    private void UpdateCosts()
    {
        var costs = xWidget<XSoldierRes>("ResInfo");
        // The time grows with the count before the buff reduces it: 10 traps of 30 seconds each
        // give 300 seconds as the base.
        var seconds = BuffRule.ReduceAndRound(
            m_countSelector.curNum * TroopTable.Row(trap_id).GetInt("train_time"), Buffs.GetBuffValue("10_spd_trap"));
        costs.UpdateView(m_countSelector.curNum, TroopTable.Cost(trap_id));
        SetText("realTime", NumberFormat.Duration(seconds));
        SetText("Dvalue", m_need_diamond = costs.InstantPrice(seconds, buysAll: true));
    }

    private void BuildTraps(int quick)
    {
        // A count below 1 is reported as a full wall, together with its capacity.
        if (m_countSelector.curNum < 1)
            ShowMessage(Localization.Join(Text("msg_code_109"), Text("wall_full", MaxTraps)));
        else if (quick == 1)
            ConfirmPrice(() => m_need_diamond, ZubShopController.EUseDiamondTipFlag.TRAP, () =>
                City.TrainTraps(m_countSelector.curNum, trap_id, _ => CloseUI(), 1));
        else if (xWidget<XSoldierRes>("ResInfo").CheckAffordable())
        {
            City.TrainTraps(m_countSelector.curNum, trap_id, _ =>
            {
                ShowMessage("Maincity_193");
                CloseUI();
            }, 0);
        }
    }
}
