using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Tasks;

public sealed class TaskTests() : ServerTest(stage: "mid")
{
    private static SceneObject Player => GlobalManager.main_actor!;

    private static PropController Store => Player.GetPropController();

    [Fact]
    public void Daily_task_is_done_claimed_and_opens_a_chest_and_the_server_agrees()
    {
        EnterGame();
        UIMain.Show(false);
        Request("BuildingAction.trainSoldier", "build_idu", "41", "soldier_id", "S1", "num_soldier", 100, "quick", 1);
        Request("BuildingAction.useMainCityBuff", "buffId", "RESG3_R");
        Host.Run(0.2f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("UIMainUI")!.Need("RENWU2").Need("Icon"));
        WaitFor(() => UIMgr.instance.IsUIActive(UITask.Screen));
        Host.Run(1);
        var screen = UIMgr.instance.GetUI(UITask.Screen)!;

        Faults.AddHttpFault("DailyTaskAction.getDailyTaskReward", new Fault.ErrorCode("msg_code_4"));
        foreach (var score in (int[])[0, 15, 25])
        {
            PointerEvents.Current.ClickOn(screen.Need("DownInfo/scroll/list").Need("TakeBtn"));
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            Host.Run(4);
            Assert.Equal(score, Store.GetInt("TaskView.score"));
        }
        Assert.True(Player.GetGuideController().IsNeedHandle("TaskView"));
        PointerEvents.Current.ClickOn(screen.Need("TreasureChest1/RewardBoxBtn"));
        WaitFor(() => Store.GetInt("TaskView.box.1") == 2);
        Assert.False(Player.GetGuideController().IsNeedHandle("TaskView"));

        string[] paths = ["lord.exp", "bagView.item_list.SPDT2", "bagView.item_list.RES_R2"];
        var clientValues = Array.ConvertAll(paths, path => Store.GetInt(path));
        var serverData = Request("IndexAction.run").res;
        Assert.Equal(Array.ConvertAll(paths, path => serverData.GetInt(path)), clientValues);
        Assert.NotEqual("ok", Request("DailyTaskAction.openBox", "index", 1).error);
        Assert.NotEqual("ok", Request("DailyTaskAction.openBox", "index", 2).error);
        Assert.NotEqual("ok", Request("DailyTaskAction.getDailyTaskReward", "index", "DQ_2").error);
    }

    [Fact]
    public void A_claimed_reward_stays_claimed_when_an_older_reply_arrives()
    {
        EnterGame();
        Request("BuildingAction.trainSoldier", "build_idu", "41", "soldier_id", "S1", "num_soldier", 100, "quick", 1);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        var activities = Player.GetZubActivityController();
        var (dailyTaskId, sevenDayTaskId) = (Player.GetTaskController().GetRecommendedDailyTask()!.GetString("id"),
            ConfigManager.Row("payment_sevenday_task", "1").SubTrees()
                .First(task => activities.GetClaimableSevenDayTasks(1, 1).Contains(task.Row)).Key);
        ClaimBeforeReply("DailyTaskAction.TaskView", () => activities.DailyTaskView(null),
            () => activities.GetDailyTaskReward(dailyTaskId, null));
        ClaimBeforeReply("SevenTaskAction.sevenTaskView", () => activities.SevenTaskView(1, null),
            () => activities.GetSevenTask(1, 1, sevenDayTaskId, null));
        Assert.Equal((2, 1), (Store.GetInt("TaskView.single_task." + dailyTaskId),
            Store.GetInt("sevenTaskView1.tast_get_info.1." + sevenDayTaskId)));

        // Claims a reward while the reply to an earlier request is lost. The server later repeats that reply, which
        // still lists the reward as unclaimed.
        void ClaimBeforeReply(string lostAction, Action request, Action claim)
        {
            Faults.AddHttpFault(lostAction, new Fault.LostReply(), times: 3);
            ZubBridge.WithBackgroundRequests(request);
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
            claim();
            WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        }
    }

    [Fact]
    public void Server_grants_just_the_growth_tasks_that_the_client_finds_complete()
    {
        EnterGame();
        Request("BuildingAction.trainSoldier", "build_idu", "41", "soldier_id", "S6", "num_soldier", 10, "quick", 1);
        var tasks = Player.GetTaskController();
        Assert.True(tasks.GetGrowTaskCount() > 2);
        foreach (var task in tasks.GetGrowTaskList())
            Assert.Equal(task.fn == TaskObj.Complete,
                Request("TaskAction.getTaskRewardH5", "id", task.m_id).error == "ok");
    }

    [Fact]
    public void Claim_all_claims_the_listed_tasks_but_not_their_successors()
    {
        EnterGame();
        InTransaction(static tx =>
        {
            var lord = tx.GetPlayer(1);
            lord.Data.Set("lord.lv", 60);
            GrowthTasks.CurrentTasks(lord).Remove("GD_704");
            GrowthTasks.CurrentTasks(lord)["GD_703"] = 1;
        });
        EnterGame();
        var tasks = Player.GetTaskController();
        var claimedTask = Assert.Single(tasks.GetAllCanFinishedGrowTasks());
        UITask.Show();
        WaitFor(static () => UIMgr.instance.IsUIActive(UITask.Screen));
        Host.Run(1);
        var screen = UIMgr.instance.GetUI(UITask.Screen)!;
        PointerEvents.Current.ClickOn(screen.Need("Toggle/grow"));
        Host.Run(1);
        PointerEvents.Current.ClickOn(screen.Need("AKeyToGet"));
        WaitFor(() => !tasks.GetGrowTaskList().Exists(task => task.m_id == claimedTask.m_id));
        Host.Run(1);
        Assert.Contains(tasks.GetGrowTaskList(), task =>
            task.m_id == claimedTask.next_id && task.fn == TaskObj.Complete);
    }

    [Fact]
    public void Rewards_are_shown_one_after_another_and_the_screen_closes_after_the_last()
    {
        EnterGame();
        var events = new List<string>();
        foreach (var name in (string[])["first", "second"])
            UITaskReward.Show(
                JsonTree.Create("SPD1", 1, "SPD2", 2), JsonTree.Create("W", 5, "S", 0), 0, 10,
                UITaskReward.FlowType.ToMainUI, default, () => events.Add(name + " landed"), () => events.Add(name), 0);
        Host.Run(2.2f, 1 / 60f);
        Assert.Equal(["first landed", "first landed", "first"], events);
        Assert.True(UIMgr.instance.IsUIActive(UITaskReward.Screen));
        Host.Run(1.5f, 1 / 60f);
        Assert.Equal("second", events[^1]);
        Assert.False(UIMgr.instance.IsUIActive(UITaskReward.Screen));
    }

    [Fact]
    public void Achievement_is_rewarded_once_and_only_earned_titles_can_be_worn_and_seen_by_others()
    {
        EnterGame();
        Assert.Equal(2, Request("LordAction.lordAchievementView").res.GetInt("castle.lv"));
        var diamonds = Store.GetInt("user_info.score.D");
        Assert.True(diamonds >= 6100);
        Request("LordAction.lordAchievementView");
        Assert.Equal(diamonds, Store.GetInt("user_info.score.D"));
        Assert.Equal("ok", Request("LordAction.setLordTitle", "title", "1").error);
        Assert.NotEqual("ok", Request("LordAction.setLordTitle", "title", "4").error);
        Assert.Equal("1", Request("UserAction.view", "fidk", "1_1").res.GetString("lord_data.title"));
    }

    [Fact]
    public void A_title_opens_even_if_the_titles_could_not_be_reloaded()
    {
        EnterGame();
        UIAchievement.Show();
        WaitFor(static () => UIMgr.instance.IsUIActive("AchievementUI"));
        var screen = UIMgr.instance.GetUI("AchievementUI")!;
        PointerEvents.Current.ClickOn(screen.Need("Toggle/Title"));
        WaitFor(() => screen.Need("TitlePage").ActiveSelf);
        Faults.AddHttpFault("LordAction.lordTitleView", new Fault.ErrorCode("msg_code_4"));
        Player.FireEvent(ZubBridge.ResyncedAfterLoss, null);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);

        foreach (var (title, isOwned) in ((string, bool)[])[("4", false), ("1", true)])
        {
            PointerEvents.Current.ClickOn(screen.Need("TitlePage/list").Need(title));
            Assert.Equal((Localization.Get("title_desc_" + title), isOwned),
                (screen.GetWidget<Label>("right/get").Text, screen.GetWidget<Button>("right/btn").Enabled));
        }
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(5, false)]
    public void The_day_changes_at_the_hour_of_the_reset(int hour, bool isSunday) =>
        Assert.Equal(isSunday,
            TaskController.IsLogicRightWeekDay([7], new DateTime(2026, 3, 2, hour, 0, 0, DateTimeKind.Utc), 5));
}
