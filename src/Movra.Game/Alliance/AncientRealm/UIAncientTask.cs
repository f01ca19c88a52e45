/*
 * Shows one group of honour tasks at a time, chosen by a participant type and a group tab within
 * it. UpdateUI rebuilds both rows of tabs and calls UpdateListUI, which sets the headline, draws
 * the tasks and scrolls to the top. Polled data and changes to the stored honour view go straight
 * to DrawTasks, so the list stays where the player left it. Claiming a reward goes through
 * UpdateListUI again.
 */
namespace Movra.Game;

/// <summary>The honour tasks of the ancient realm, for the player, his alliance and his kingdom.</summary>
public class UIAncientTask : RealmScreen
{
    /// <summary>
    /// A group number that stands for the link to the rankings and not for a list of tasks.
    /// </summary>
    private const int RankingTab = 999;

    /// <summary>
    /// Indexed by task type minus one, so type 1 takes the first icon.
    /// </summary>
    private static readonly string[] s_rankIcons = ["icon_gerenrongyupaihang", "icon_lianmengrongyupaihang",
        "icon_wangguorongyupaihang"];

    /// <summary>
    /// Group 0 means that none is chosen yet; UpdateUI then takes the first group of the type.
    /// </summary>
    private int m_task_type = 1, m_task_group;

    private UIToggleEx Types => xWidget<UIToggleEx>("Toggle");

    private XEventTabs Groups => xWidget<XEventTabs>("Groups");

    public static void Show() => Open("AncientTaskUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        RefershData();
        Poll(RefershData);
    }

    public override void UpdateUI()
    {
        ShowPeriod(World.GetAncientTaskStartTime(), World.GetAncientTaskEndTime());
        Types.SetTab($"{m_task_type}", false);
        var groups = WorldController.GetTaskGroupsByTaskType(m_task_type);
        if (m_task_group == 0)
            m_task_group = groups.FirstOrDefault();
        Groups.Show(groups.Select(CreateTab), ToggleOnClick, redPointsFirst: false);
        UpdateListUI();
    }

    public void RefershData()
    {
        if (World.IsOpenAncient())
            World.RequestAncientHonorView(WhileOpen(_ => DrawTasks()));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(DrawTasks, "ancientView.honorView");
        OnTap("DetailBtn", () => UIAncientTaskRankReward.ShowHonorRankReward(m_task_type));
        Types.SetListener(() =>
        {
            // Ignores a repeated tap on the current type, which would otherwise reset the group
            // and the scroll position.
            if (Types.currentTab!.Name.AsNumber() is var type && type == m_task_type)
                return;
            m_task_type = type;
            // Groups belong to a type, so the old number must not be carried over to the new one.
            m_task_group = 0;
            UpdateUI();
        });
    }

    private EventTab CreateTab(int group)
    {
        // Read before the ranking tab is told apart, so every group, including that one, needs at
        // least one task.
        var firstTask = Table("ancient_honor_task", WorldController.GetAncientTaskCfgList(m_task_type, group)[0]);
        return group == RankingTab ? new($"{group}", s_rankIcons[m_task_type - 1], "word_RANKING")
            : new($"{group}", firstTask.GetString("icon"), firstTask.GetString("key"));
    }

    /// <summary>
    /// Shows the tasks of a group. The ranking tab opens another screen instead and keeps the selected group.
    /// </summary>
    private void ToggleOnClick(string tab)
    {
        if (tab.AsNumber() == RankingTab)
        {
            UIRankAncientHonor.Show();
            return;
        }
        m_task_group = tab.AsNumber();
        UpdateListUI();
    }

    private void UpdateListUI()
    {
        Groups.Select($"{m_task_group}");
        SetText("headline", m_task_group == 0 ? "" : Text(CreateTab(m_task_group).TextKey));
        DrawTasks();
        Object.ScrollToStart("ScrollView");
    }

    /// <summary>
    /// Redraws the tasks without scrolling the list, because other players' progress can arrive at any time.
    /// </summary>
    private void DrawTasks()
    {
        var (key, honour) = m_task_type switch
        {
            2 => ("alliance_ph", World.GetUnionHonor()),
            3 => ("kingdom_ph", World.GetKingdomHonor()),
            _ => ("honor_point_ancient", World.GetPersonalHonor()),
        };
        SetText("label_time_des", NameValue(key, honour));
        List("list").Fill(World.GetAncientTaskIdListBySort(m_task_type, m_task_group), DrawTask);
        UpdateRedPoints();
    }

    private void DrawTask(SceneObject cell, string id)
    {
        var row = WorldController.GetAncientTaskCfgById(id)!;
        var (target, honour) = (row.GetInt("target_num"), row.GetInt("honor"));
        cell.ShowGoal(Text(row.GetString("desc"), $"{target:N0}"), row.Goods("reward"),
            World.GetHonorWarValue(id), target);
        // The personal honour is compared here even for alliance and kingdom tasks. A requirement
        // below 1 leaves the label empty.
        cell.SetText("honor", honour < 1
            ? "" : Text("point_honor_personal", NumberFormat.Fraction(World.GetPersonalHonor(), honour)));
        cell.SetActive("Hook", World.GetHonorWarFn(id) == 1);
        // Three outcomes: a claim button, a disabled button for an unmet task, or neither for
        // state 1, which shows the hook instead.
        if (World.CanClaimHonorTask(id))
            cell.ShowClaimButton(() => World.RequestHornorReward(id, WhileOpen(_ => UpdateListUI())));
        else if (World.GetHonorWarFn(id) != 1)
            cell.ShowDisabledButton(Text("word_receive"));
    }

    /// <summary>
    /// The tree is keyed by type and then by group, so type 2 with group 5 is looked up as "2.5".
    /// Type tabs are matched by name.
    /// </summary>
    private void UpdateRedPoints()
    {
        var claimable = World.CheckHonorTaskRedByTypeGroup();
        foreach (var tab in Types.Object.GetSubObjects())
            tab.SetActive("point", claimable.ContainsKey(tab.Name));
        // Pairs by position, so the cells must stand in the same order as the groups that UpdateUI
        // passed to Groups.Show.
        foreach (var (tab, group) in List("List").Zip(WorldController.GetTaskGroupsByTaskType(m_task_type)))
            tab.Object.SetActive("Point", !claimable.SubTree($"{m_task_type}.{group}").IsEmpty);
    }
}
