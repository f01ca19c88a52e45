namespace Movra.Game;

// What the player does counts for events that run; the server's own counts replace these whenever an event is looked at.
public partial class ZubActivityController
{
    private const int SecondsOfDay = 86400;
    private const int TaskDays = 7;

    /// <summary>The seven days of tasks, and two more for taking rewards.</summary>
    private const int activityTotalTime = 9 * SecondsOfDay;

    private int m_seven_close_time_1;
    private int m_seven_close_time_2;

    /// <summary>Adds to the open tasks of a type in both events of seven days, or sets how far they are.</summary>
    public void UpdateSevenDayTaskProgress(int taskType, int deltaNum, bool isDelta)
    {
        UpdateSevenDayTaskProgress(1, "SEVENDAY", taskType, deltaNum, isDelta);
        UpdateSevenDayTaskProgress(2, "SEVENDAY2", taskType, deltaNum, isDelta);
    }

    /// <summary>Adds to a task of the theme activity, while one runs that has it.</summary>
    public void UpdateThemeActivityProgress(string taskId, int deltaNum)
    {
        var now = TimeMgr.instance.GetTimeStamp();
        if (Store.GetSubJsonTree("themeActivity") is not { } theme || theme.GetString("theme_id").Length == 0
            || now < theme.GetInt("start_time") || now >= theme.GetInt("end_time")
            || theme.GetSubJsonTree("theme_data." + taskId) is not { } task)
            return;
        Store.SetInt($"themeActivity.theme_data.{taskId}.num", Math.Max(0, task.GetInt("num") + deltaNum));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The login tells the seconds that are left.
        var now = TimeMgr.instance.GetTimeStamp();
        m_seven_close_time_1 = now + Store.GetInt("sevenTaskView1.close_time");
        m_seven_close_time_2 = now + Store.GetInt("sevenTaskView2.close_time");
        DailyTaskView(null);
    }

    private void UpdateSevenDayTaskProgress(int flag, string feature, int taskType, int deltaNum, bool isDelta)
    {
        var (path, closes) = ("sevenTaskView" + flag, flag == 1 ? m_seven_close_time_1 : m_seven_close_time_2);
        var elapsed = activityTotalTime - (closes - TimeMgr.instance.GetTimeStamp());
        if (Store.GetSubJsonTree(path + ".task_info") is not { } days || elapsed is < 0 or >= TaskDays * SecondsOfDay
            || !Object.GetFeatureController()!.CheckFeatureIsUnlock(feature))
            return;
        var today = elapsed / SecondsOfDay + TaskDays * (flag - 1) + 1;
        var changes = new JsonTree();
        foreach (var day in days.GetKeys())
        {
            var first = int.Parse(day, CultureInfo.InvariantCulture);
            foreach (var (id, value) in ConfigManager.GetConfig("payment_sevenday_task", day) ?? JsonTree.Empty)
                if (value is JsonTree row && row.GetInt("task_type") == taskType
                    && first <= today && today < first + row.GetInt("duration_time") / SecondsOfDay)
                    changes[$"{path}.task_info.{day}.{id}"] = deltaNum + (isDelta ? days.GetInt($"{day}.{id}") : 0);
        }
        if (!changes.IsEmpty)
            Store.UpdatePropertySet(changes);
    }
}
