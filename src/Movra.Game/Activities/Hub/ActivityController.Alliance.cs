namespace Movra.Game;

// The alliance event. Also handles the server's reports about the player's armies, which advance his tasks.
public partial class ActivityController
{
    /// <summary>The result of <see cref="GetState"/> when the alliance event is over.</summary>
    public const int AllianceEventOver = 2;

    private const string AllianceEventPath = "groupActivity", MyTaskPath = AllianceEventPath + ".myTask";

    public static void GetGuildContributionRankData(UIEventCallback? cb) =>
        Request("GroupActivityAction.MemberRank", cb);

    public static void GetGuildRankData(int page, int page_num, UIEventCallback? cb) =>
        Request("GroupActivityAction.GroupRank", cb, "page", page, "page_num", page_num);

    /// <summary>
    /// Returns the phase of the alliance event: 0 while tasks can be done, 1 while rewards can be claimed, 2 when it is
    /// over.
    /// </summary>
    public int GetState() => GetActTimeCountDown() > 0 ? 0 : GetRewardTimeCountDown() > 0 ? 1 : AllianceEventOver;

    public bool IsAcceptedReward() => Store.GetInt(AllianceEventPath + ".stage_rewarded") == 1;

    /// <summary>Returns the seconds until rewards can be claimed.</summary>
    public int GetActTimeCountDown() => Store.GetInt(AllianceEventPath + ".reward_time") - Now;

    /// <summary>Returns the seconds until the event is over.</summary>
    public int GetRewardTimeCountDown() => Store.GetInt(AllianceEventPath + ".act_end_time") - Now;

    /// <summary>Returns the name of a league as it is used in sprite names.</summary>
    public string LevelToName(int lv) => lv switch { 1 => "heitie", 2 => "baiyin", 3 => "huangjin", _ => "baijin" };

    /// <summary>Returns the league to which a score belongs.</summary>
    public int lve(int groupScore)
    {
        var level = 0;
        foreach (var (key, row) in Table("union_integral").SubTrees())
        {
            level = key.AsNumber();
            if (row.GetInt("integral") > groupScore)
                return level - 1;
        }
        return level;
    }

    /// <summary>Returns the score that a league requires.</summary>
    public int getIntegralByLv(int lv) =>
        Table("union_integral").GetInt($"{Math.Min(lv, Table("union_integral").Count)}.integral");

    /// <summary>Updates the badge of the alliance event.</summary>
    public void CheckGroupActRed() => RedPoints.SetHandleState(
        CalendarPath + ".LEAGUE",
        Store.GetString("group.gid").Length > 0 && GetState() == 1 && !IsAcceptedReward()
            && Store.GetInt(AllianceEventPath + ".groupNewLevel") > 0
            && lve(Store.GetInt(AllianceEventPath + ".groupScore")) > 0
            && Store.GetInt(AllianceEventPath + ".change_flag") != 1);

    public void sendHttpGuildActivityInfo(UIEventCallback? cb) =>
        Send("GroupActivityAction.Info", new JsonTree(), cb, reply => Store.SetSubJsonTree(AllianceEventPath, reply));

    public void sendHttpGetTask(string taskId, UIEventCallback? cb) =>
        ChangeTask("getTask", JsonTree.Create("taskId", taskId), cb, reply =>
        {
            foreach (var key in (string[])["myTask", "taskNum", "actNUm"])
                Store.SetObject($"{AllianceEventPath}.{key}", reply.GetObject(key), fireEvent: false);
            ReplaceTask(taskId, reply.GetString("newTaskId"), reply.GetInt("refreshTime"));
            UIMgr.instance.ShowMessage("msg_clan_tips2");
        });

    public void sendHttpAbandonTask(UIEventCallback? cb) =>
        ChangeTask("abandonTask", new JsonTree(), cb, _ => Store.m_jsonTree.Remove(MyTaskPath));

    /// <summary>Hands in the player's finished task, which earns points for his alliance.</summary>
    public void sendHttpCompleteTask(UIEventCallback? cb)
    {
        // Reads the score now, because the server's push about the new one can arrive before the reply.
        var previous = Store.GetInt(AllianceEventPath + ".groupScore");
        Send("GroupActivityAction.completeTask", new JsonTree(), cb, reply =>
        {
            Store.m_jsonTree.Remove(MyTaskPath);
            Store.GetSubJsonTree(AllianceEventPath)?.Replace(reply);
            reply["score_delta"] = reply.GetInt("groupScore") - previous;
            Store.FirePropertyChangeEvent(MyTaskPath);
        });
    }

    public void sendHttpDelTask(string taskId, UIEventCallback? cb) => Send(
        "GroupActivityAction.delTask", JsonTree.Create("taskId", taskId), cb,
        reply => ReplaceTask(taskId, reply.GetString("newTaskId"), reply.GetInt("refreshTime")));

    /// <summary>Buys another task with diamonds.</summary>
    public void sendHttpAddTaskNum(UIEventCallback? cb) =>
        Send("GroupActivityAction.addTaskNum", new JsonTree(), cb, reply =>
        {
            foreach (var key in (string[])["taskNum", "remaining_times"])
                Store.SetInt($"{AllianceEventPath}.{key}", reply.GetInt(key), fireEvent: false);
        });

    public void sendHttpGetStageReward(JsonTree reward_ids, UIEventCallback? cb) =>
        Send("GroupActivityAction.getStageReward", JsonTree.Create("reward_ids", reward_ids.ToString()), cb, _ =>
        {
            Store.SetInt(AllianceEventPath + ".stage_rewarded", 1);
            UIMgr.instance.ShowMessage("copy_tips3");
        });

    public void sendHttpMemberRank(UIEventCallback? cb) => GetGuildContributionRankData(cb);

    public void sendHttpGroupRank(int page, int page_num, UIEventCallback? cb) => GetGuildRankData(page, page_num, cb);

    /// <summary>Replaces a task in the list. The new task takes the position of the old one.</summary>
    public void ReplaceTask(string oldTaskId, string newTaskId, int endTime)
    {
        var tasks = new JsonTree();
        foreach (var (id, time) in GetStored(AllianceEventPath + ".taskList"))
            tasks[id == oldTaskId ? newTaskId : id] = id == oldTaskId ? endTime : time;
        Store.SetSubJsonTree(AllianceEventPath + ".taskList", tasks, fireEvent: false);
    }

    private void ChangeTask(string action, JsonTree form, UIEventCallback? cb, UIEventCallback saveReply) =>
        GlobalManager.requestMgr.Request("GroupActivityAction." + action, form, (_, _, status, reply) =>
        {
            if (status == "msg_Task_Refresh")
            {
                sendHttpGuildActivityInfo(null);
            }
            else if (status != "ok")
            {
                UIMgr.instance.ShowMessage(status);
            }
            else
            {
                saveReply(reply);
                Store.FirePropertyChangeEvent(MyTaskPath);
                cb?.Invoke(reply);
            }
        }, isHandleError: true);

    private void OnAllianceActSync(XEvent e)
    {
        if (JsonTree.ParseReceived(e.ps.GetString("taskInfo")) is not { } info)
            return;
        if (e.ps.GetString("type") == "task")
        {
            UpdateTaskProgress((TASK_NOTICE_TYPE)info.GetInt("type"), info.GetInt("num"));
        }
        else if (e.ps.GetString("type") == "group_act" && Store.GetSubJsonTree(MyTaskPath) is { } task
            && task.GetString("taskId") == info.GetString("taskId"))
        {
            task.Replace(info);
            UIMgr.instance.OnEvent("AllianceActivityMainUI", "UpdateMyTask");
            Store.FirePropertyChangeEvent(MyTaskPath);
        }
    }

    private void UpdateTaskProgress(TASK_NOTICE_TYPE kind, int num)
    {
        var (dailyTask, themeTask, sevenDayTask) = kind switch
        {
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_COLLECT => (TASK_SUB_TYPE.RESOURCE_MINING, "", 0),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_NPC => (TASK_SUB_TYPE.Type_Monster, "", 101),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_BOSS => (TASK_SUB_TYPE.Type_Lair, "2", 105),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_COLLECT_ITEM => (TASK_SUB_TYPE.NONE, "7", 103),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_PLUNDER => (TASK_SUB_TYPE.Plunder_Resource, "3", 106),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_KILL => (TASK_SUB_TYPE.NONE, "4", 109),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_ATTACK => (TASK_SUB_TYPE.NONE, "", 107),
            TASK_NOTICE_TYPE.TASK_NOTICE_TYPE_DEFEND => (TASK_SUB_TYPE.NONE, "", 108),
            _ => (TASK_SUB_TYPE.NONE, "", 0),
        };
        if (dailyTask != TASK_SUB_TYPE.NONE)
            Object.GetTaskController().UpdateDailyProgress(dailyTask, num);
        if (themeTask.Length > 0)
            Object.GetZubActivityController().UpdateThemeActivityProgress(themeTask, num);
        if (sevenDayTask != 0)
            Object.GetZubActivityController().UpdateSevenDayTaskProgress(sevenDayTask, num, true);
    }
}
