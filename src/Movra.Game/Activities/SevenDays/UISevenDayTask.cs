namespace Movra.Game;

/// <summary>One of the two seven-day events. Opens as a page below the tabs of <see cref="UICelebration"/>.</summary>
public class UISevenDayTask : EventScreen
{
    public const string Screen = "SevenDayTaskUI";

    private const int SecondsPerDay = ZubActivityController.SecondsPerDay, Days = ZubActivityController.TaskDays,
        MilitaryTask = 8;

    /// <summary>The number of the tab with the day's deals. The other tabs list tasks.</summary>
    private const int DealsGroup = 0;

    private int eventId;
    private int selectDay;
    private int? selectedGroup;

    public UISevenDayTask() => AttachToHub(UICelebration.Screen);

    private int startDay => Days * (eventId - 1);

    private int curDay => Activities.GetSevenDayEventDay(eventId);

    private bool IsRewardPhase => curDay > startDay + Days;

    private JsonTree EventData => Store.GetSubJsonTree($"sevenTaskView{eventId}") ?? JsonTree.Empty;

    /// <summary>Opens the event with the data in the store, without asking the server.</summary>
    public static void Show(int eventId) => Open(Screen, "flag", eventId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        eventId = e.ps.GetInt("flag");
        Object.ShowBanner($"seven{eventId}");
        OnTap("DetailBtn", static () => UIRule.Show(RULE_TYPE.SEVENDAY_RULE, "", "word_ruleDescription"));
        SelectDay(Math.Clamp(curDay, startDay + 1, startDay + Days));
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var path in (string[])["sevenTaskView1", "sevenTaskView2"])
            Store.SetPropertyChangeEventListenerNextFrameOnce(path, nameof(UpdateUI), this, _ => UpdateUI());
    }

    /// <summary>Returns the text between two marks, such as the "3" between "R" and "_" in "R3_2".</summary>
    private static string GetTextBetween(string text, string start, string end) =>
        text.Split(start, 2) is [_, var rest] && rest.Split(end, 2) is [var found, _] ? found : "";

    private static string GetDescription(JsonTree task)
    {
        var (condition, preCondition) = (task.GetString("condition"), task.GetString("pre_condition"));
        return Text(task.GetString("task_key"), task.GetInt("task_type") == MilitaryTask
            ? [$"[09AC01]{Text(Table("hero_military", "H1").GetString(condition + ".name"))}[-]"]
            : preCondition.Length > 0 ? [GetTextBetween(preCondition, "R", "_"),
                preCondition.Split('_').ElementAtOrDefault(1) ?? "", condition]
            : [condition.AsNumber() is > 0 and var number ? $"{number:N0}" : GetTextBetween(condition, "R", "_")]);
    }

    private static void GoToTask(int taskType)
    {
        Action? openScreen = taskType switch
        {
            MilitaryTask or 10 => UIAllHeroList.Show,
            12 or 36 or 49 or 51 => static () => UIFunctionButton.OpenWindow("BARRIERALL", null),
            18 => UILordInfo.Show,
            27 => static () => ShowMessage("msg_code_702"),
            34 => OpenRecharge,
            35 => static () => GoToBarracks("B7", "B8", "B9", "B10"),
            37 => static () => UIArenaNew.Show(1),
            44 => static () => ShowMessage("world_boss_1002"),
            46 => static () => UIMysteryStoreShop.Show("PreferentialShop"),
            48 => static () => ZubCityController.ShowBuildUpgradePanel("1"),
            101 or 103 or (>= 105 and <= 109) => static () => UIWorldMap.Show(null),
            102 => UIShipShop.Show,
            104 => static () => UICityDefenseWall.Show("2"),
            _ => null,
        };
        openScreen?.Invoke();
    }

    private void SelectDay(int day)
    {
        selectDay = day;
        selectedGroup = null;
        UpdateUI();
        Object.ScrollToStart("ScrollView");
    }

    private void UpdateUI()
    {
        var secondsLeft = Activities.SevenDaySecondsLeft(eventId);
        // Closes the page if the event is over, because an update may arrive just before the clock on the screen ends.
        if (secondsLeft < 1)
        {
            CloseWithHub();
            return;
        }
        Object.StartCountdown(
            "clock", IsRewardPhase ? secondsLeft : secondsLeft - 2 * SecondsPerDay, CloseWithHub,
            IsRewardPhase ? "POWERGIVING_tips2" : "Sdaytask_tips1");
        UpdateBoxes();
        List("DayToggle").Fill(Enumerable.Range(startDay + 1, Days), (tab, day) =>
            ShowTab(tab, Text("word_manyday", day - startDay), day == selectDay,
                Activities.GetClaimableSevenDayTasks(eventId, day).Any(),
                () => SelectDay(day)));
        var hasBegun = selectDay <= curDay;
        SetActive("TaskInfo", hasBegun);
        SetText("not_day_label", hasBegun ? "" : Text("activity_tips8", selectDay - startDay));
        if (hasBegun)
            UpdateTaskInfo();
    }

    private static void ShowTab(SceneObject tab, string text, bool isChosen, bool hasRedPoint, Action click)
    {
        tab.SetText("name", text);
        tab.SetActive("Select", isChosen);
        tab.SetGuidePoint(hasRedPoint);
        tab.SetListener(click);
    }

    private void UpdateBoxes()
    {
        var boxes = Table("payment_sevenday_total", eventId).SubTrees().ToList();
        var score = EventData.GetInt("score");
        xWidget<ProgressBar>(
            "TaskProgress").Value = (float)score / Math.Max(1, boxes.LastOrDefault().Row?.GetInt("point") ?? 0);
        SetText("ProgressValue", score);
        var previousPoint = 0;
        List("Boxes").Fill(boxes, (chest, box) =>
        {
            var point = box.Row.GetInt("point");
            // Places the chest where the bar ends at this score.
            chest.Need<Widget>().Grow = point - previousPoint;
            previousPoint = point;
            var isOpened = EventData.GetInt("box." + box.Key) != 0;
            chest.ShowChest(
                point, box.Row.SubTree("reward"), isOpened,
                score < point || isOpened ? null : () => Activities.OpenBox(eventId, box.Key.AsNumber(), null));
        });
    }

    private void UpdateTaskInfo()
    {
        var groups = Table("payment_sevenday_task", selectDay).SubTrees()
            .ToLookup(static task => task.Row.GetInt("sort"));
        var (groupNumbers, claimable) =
            (groups.Select(static group => group.Key).Order().Append(DealsGroup).ToList(),
                Activities.GetClaimableSevenDayTasks(eventId, selectDay).ToList());
        var shownGroup = selectedGroup ?? groupNumbers.FirstOrDefault();
        List("TaskToggle").Fill(groupNumbers, (tab, groupNumber) =>
            ShowTab(tab, Text(groupNumber == DealsGroup ? "seven_panel_deals" : $"seven_panel_{groupNumber}"),
                groupNumber == shownGroup,
                claimable.Exists(task => task.GetInt("sort") == groupNumber), () =>
                {
                    selectedGroup = groupNumber;
                    UpdateUI();
                    Object.ScrollToStart("ScrollView");
                }));
        if (shownGroup == DealsGroup)
        {
            List("ScrollView/list").Fill(
                Table("payment_sevenday_buy", selectDay).SubTrees(), (row, deal) => ShowDeal(row, deal.Key, deal.Row));
            return;
        }
        List("ScrollView/list").Fill(
            groups[shownGroup].OrderBy(task => shownGroup != 1 && IsClaimed(task.Key)),
            (row, task) => ShowTask(row, task.Key, task.Row));
    }

    private bool IsClaimed(string id) => EventData.GetInt($"tast_get_info.{selectDay}.{id}") > 0;

    private void ShowDeal(SceneObject row, string id, JsonTree deal)
    {
        var left = deal.GetInt("limit") - EventData.GetInt($"snap_info.{selectDay}.{id}");
        row.ShowGoal(Text("seven_deal"), deal.Goods("item"));
        row.SetText("buyProgress", $"{left}/{deal.GetInt("limit")}");
        row.SetActive("Hook", left < 1);
        row.SetActive("SnapBtn", left > 0);
        row.SetText("SnapBtn/Price", deal.GetInt("price"));
        row.OnTap("SnapBtn", () => Activities.SevenSnap(eventId, selectDay, id, null));
    }

    private void ShowTask(SceneObject row, string id, JsonTree task)
    {
        var progress = EventData.GetInt($"task_info.{selectDay}.{id}");
        var days = task.GetInt("duration_time") / SecondsPerDay;
        var goal = task.GetInt("progress_bar") != 0 ? task.GetString("condition").AsNumber() : 0;
        row.ShowGoal(GetDescription(task), task.Goods("reward"), progress, goal);
        if (IsClaimed(id))
        {
            row.SetActive("Hook", true);
        }
        else if (ZubActivityController.IsSevenDayTaskComplete(task, progress))
        {
            row.ShowClaimButton(() => Activities.GetSevenTask(eventId, selectDay, id, null));
        }
        else if (IsRewardPhase || curDay - selectDay >= days)
        {
            row.SetActive("TaskEnd", true);
        }
        else
        {
            row.StartCountdown("Clock", days == 1 ? Activities.SevenDaySecondsLeft(eventId) % SecondsPerDay : 0);
            row.ShowGoButton(() =>
            {
                CloseWithHub();
                GoToTask(task.GetInt("task_type"));
            }, selectDay == curDay && task.GetString("task_key") == "seven_task_2" ? "word_storedValue" : "word_goTo");
        }
    }
}
