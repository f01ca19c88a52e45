namespace Movra.Game;

[RequiresChild("TreasureChest6")]
public partial class UITask
{
    private const int ChestCount = 6;

    /// <summary>
    /// The chest at the end of the main progress bar. A shorter bar leads from there to the last chest.
    /// </summary>
    private const string MainBarEndChest = "5";

    private static JsonTree DailyData => Store.GetSubJsonTree("TaskView") ?? JsonTree.Empty;

    /// <summary>Returns the item changes of a reply as counts by item ID, or null if there are none.</summary>
    public static JsonTree? GetRewardBySyncTtem(List<JsonTree>? itemChanges)
    {
        if (itemChanges is not { Count: > 0 })
            return null;
        var gains = new JsonTree();
        foreach (var change in itemChanges)
            gains[change.GetString("itemId")] = change.GetInt("diff");
        return gains;
    }

    private void UpdateDailyTaskInfo()
    {
        UpdateScoreAndChests();
        var dailyData = DailyData;
        var table = ConfigManager.Table("task_daily");
        var list = xWidget<XList>("DownInfo/scroll/list");
        var openIds = table.GetKeys().Where(id => dailyData.GetInt("single_task." + id) == 0)
            .OrderBy(id => dailyData.GetInt("index_arr." + id) < table.GetInt(id + ".num")).ToList();
        list.Resize(openIds.Count);
        foreach (var (i, id) in openIds.Index())
            FillDailyRow(list, list[i].Object, id, table.GetSubJsonTree(id)!);
        xSubObject("DailyTaskFinish").SetActive(openIds.Count == 0);
    }

    private void FillDailyRow(XList list, SceneObject row, string id, JsonTree task)
    {
        var (done, needed, type) = (DailyData.GetInt("index_arr." + id), task.GetInt("num"), task.GetInt("type"));
        row.GetWidget<Label>("TaskName").Text = string.Format(CultureInfo.InvariantCulture,
            Localization.Get("daily_" + id), NumberFormat.Grouped(needed));
        row.GetWidget<ProgressBar>("TaskProgressBar").Value = (float)done / needed;
        row.GetWidget<Label>("TaskProgress").Text = NumberFormat.Fraction(done, needed);
        row.GetWidget<Label>("TaskScore").Text = task.GetString("score");
        row.GetWidget<Label>("TaskExp").Text = task.GetString("lord_exp");
        var reward = JsonTree.ToID_CountArray(task.GetSubJsonTree("reward")!)[0];
        row.GetWidget<XZubViewBox>("vb").SetItem(reward.id, reward.count);
        SetUpButton(row.GetWidget<Button>("TakeBtn"), done < needed ? "word_goTo" : "word_receive", done >= needed,
            done < needed ? GoToTask : ClaimReward);

        void GoToTask()
        {
            if (type != (int)TASK_SUB_TYPE.ONLINE_REWARD)
                CloseUI();
            TaskManager.instance.JumpDailyTask(type);
        }

        void ClaimReward()
        {
            SuspendRedraws(1);
            Player.GetZubActivityController().GetDailyTaskReward(id, _ =>
            {
                UITaskReward.ShowTaskDailyReward(id);
                if (this == null)
                    return;
                UpdateScoreAndChests();
                if (canUpdate)
                    UpdateUI();
                else
                    SlideAway(list, row);
            });
        }
    }

    private void UpdateScoreAndChests()
    {
        var score = DailyData.GetInt("score");
        var now = TimeMgr.instance.GetTimeStamp();
        xLabel("CurScore").Text = Localization.NameValue(
            Localization.Get("word_integral").TrimEnd(':', '：', ' '), $"[6CD14F]{score:N0}[-]");
        var clock = xWidget<XCountdown>("TaskEndTime");
        var seconds = Math.Max(1, DailyData.GetInt("end_time") - now);
        clock.before_string = Localization.NameValue(Localization.Get("task_endTime"), "[6CD14F]");
        clock.StartCountdown(seconds, XCountdown.GetModeBySeconds(seconds), RefreshUI);

        // A running theme activity can replace the chests with its own.
        var (chests, column) = now < Store.GetInt("themeActivity.reward_time")
            && Store.GetSubJsonTree("themeActivity.task_daily.task") is { } themeChests
                ? (themeChests, "condition")
                : (ConfigManager.Table("task_daily_reward"), "score");
        for (var key = 1; key <= ChestCount; key++)
            UpdateChest(xSubObject($"TreasureChest{key}"), chests.GetSubJsonTree($"{key}", JsonTree.Empty),
                key, column);
        var (mainBarEnd, maxScore) =
            (chests.GetInt($"{MainBarEndChest}.{column}"), chests.GetInt($"{ChestCount}.{column}"));
        xWidget<ProgressBar>("UpInfo/TaskProgress").Value = (float)score / Math.Max(1, mainBarEnd);
        xWidget<ProgressBar>("UpInfo/LastProgress").Value =
            (float)(score - mainBarEnd) / Math.Max(1, maxScore - mainBarEnd);
    }

    private void UpdateChest(SceneObject chest, JsonTree row, int key, string column)
    {
        var (isReached, isOpened) =
            (DailyData.GetInt("score") >= row.GetInt(column), DailyData.GetInt($"box.{key}") > 0);
        var box = chest.GetWidget<Sprite>("RewardBoxBtn");
        chest.GetWidget<Label>("num").Text = row.GetString(column);
        chest.Need("Light").SetActive(isReached && !isOpened);
        box.SetSpriteName(isReached && isOpened ? "renwubaoxiang_2" : "renwubaoxiang_1");
        box.SetGrey(!isReached);
        box.Object.SetListener(() =>
        {
            if (!isReached || isOpened)
            {
                UISpecialReward.ShowUI(row.SubTree("reward"), null);
                return;
            }
            UIMgr.instance.PlaySound("sound/click_finish", "Voice_Building_Task2");
            Player.GetZubActivityController().OpenDailyTaskBox(key, reply =>
            {
                UITaskReward.ShowTaskDailyBoxReward($"{key}",
                    GetRewardBySyncTtem(reply.GetSubJsonTreeList("syncItem")));
                if (this != null)
                    UpdateScoreAndChests();
            });
        });
    }
}
