/*
 * Follows the task bar from a finished task through its claim to the next one, and checks which
 * task it prefers and when an arrow points at it. The constructor's data starts the player with
 * building 1 at level 2, on which the first task and the arrow depend. Later progress is written
 * straight into the client's property store; the tests then read the task controller, or run the
 * host briefly so that the widgets catch up.
 */
using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>Tests the task bar, which shows the player's next task, with the loopback server.</summary>
public sealed class TaskBarTests() : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":2}}}}""")
{
    [Fact]
    public void Finished_task_is_claimed_once_and_the_next_task_appears()
    {
        var player = EnterGame();
        UIMain.Show(false);
        Host.Run(0.2f);
        var mainScreen = UIMgr.instance.GetUI("UIMainUI")!.Need<UIMain>();
        var store = player.GetPropController();
        var diamonds = store.GetInt("user_info.score.D");
        // Building 1 already meets the first task's goal, so the bar starts with a task that can
        // be claimed.
        Assert.Contains("(1/1)", mainScreen.xLabel("desc").Text);
        Assert.True(mainScreen.xSubObject("task/box").ActiveSelf);

        PointerEvents.Current.ClickOn(mainScreen.xSubObject("task"));
        // The task changes only after the claim has been handled; the short run that follows lets
        // the label show it.
        WaitFor(() => player.GetTaskController().m_curTask?.m_id == "GD_401");
        Host.Run(0.1f);

        Assert.Equal(diamonds + 30, store.GetInt("user_info.score.D"));
        Assert.Contains("(0/1)", mainScreen.xLabel("desc").Text);
        // The button that opens the list of tasks also has a badge when a daily reward can be claimed.
        var redPoint = mainScreen.Object.Need("RENWU2/point");
        Assert.False(redPoint.ActiveSelf);
        // Changes only the client's copy of the progress, which is enough to make the badge
        // appear.
        store.SetInt("TaskView.index_arr." + ConfigManager.Table("task_daily").GetKeys()[0], 1000);
        Host.Run(0.1f);
        Assert.True(redPoint.ActiveSelf);
        // Sends the claims directly, without the screens, to check that the server itself refuses
        // them.
        Assert.Equal("msg_impossible_check", Request("TaskAction.getTaskRewardH5", "type", 3, "id", "GD_1").error);
        Assert.Equal("msg_impossible_check", Request("TaskAction.getTaskRewardH5", "type", 3, "id", "GD_2").error);
    }

    [Fact]
    public void While_a_building_is_being_upgraded_the_bar_skips_only_building_tasks()
    {
        var player = EnterGame();
        var (store, taskController) = (player.GetPropController(), player.GetTaskController());
        store.SetInt("maincity.building_list.1.build_lv", 4);
        store.SetSubJsonTree("maincity.building_list.2", JsonTree.Create("build_id", "B2", "build_lv", 1));
        store.SetSubJsonTree("maincity.building_list.42", JsonTree.Create("build_id", "B8", "build_lv", 1));
        // Offers four tasks at once. "GD_21" comes first as long as nothing is being built.
        store.SetSubJsonTree("task_data.grow_task", JsonTree.Create("GD_21", 1, "GD_22", 1, "GD_102", 1, "GD_403", 1));
        Assert.Equal("GD_21", taskController.m_curTask?.m_id);

        // Ten minutes ahead, so neither the construction nor the training can end during the test.
        var endTime = TimeMgr.instance.GetTimeStamp() + 600;
        store.SetSubJsonTree("maincity.queue.1", JsonTree.Create("build_idu", "2", "time", endTime));
        store.SetSubJsonTree("maincity.building_list.42.train", JsonTree.Create("time", endTime));
        Host.Run(0.1f);
        // "GD_21" and "GD_22" are passed over because the queue is busy. "GD_102" is chosen
        // although building 42 is training, so training doesn't cause a task to be skipped.
        Assert.Equal("GD_102", taskController.m_curTask?.m_id);
    }

    [Fact]
    public void Arrow_leads_new_players_to_the_task_bar()
    {
        var player = EnterGame();
        Run<object>(Game.GotoStateAsync("City", new JsonTree()));
        WaitFor(() => !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        // The arrow appears only after a delay, which 6.5 seconds cover.
        Host.Run(6.5f);
        Assert.Equal("task", ArrowManager.GetNameArrowShow());

        UIMgr.instance.ShowUI("OtherUI");
        Host.Run(0.2f);
        Assert.Null(ArrowManager.GetNameArrowShow());
        UIMgr.instance.CloseUI("OtherUI");
        // Once the covering screen is closed, the arrow returns within half a second, without the
        // long delay.
        Host.Run(0.5f);
        Assert.Equal("task", ArrowManager.GetNameArrowShow());

        // Steering hides the task bar.
        var pointer = PointerEvents.Current;
        pointer.ClickOn(UIMgr.instance.GetUI("UIMainUI")!.Need("AutoCutTree"));
        pointer.Move(new Vector2(320, 400));
        pointer.Press();
        // The pointer stays pressed after this move, so steering lasts through the whole wait.
        // Releasing it below brings the arrow back.
        pointer.Move(new Vector2(320, 480));
        Host.Run(6.5f);
        Assert.Null(ArrowManager.GetNameArrowShow());
        pointer.Release();
        Host.Run(0.5f);
        Assert.Equal("task", ArrowManager.GetNameArrowShow());

        // At level 3, building 1 has outgrown the stage for which the arrow is shown.
        player.GetPropController().SetInt("maincity.building_list.1.build_lv", 3);
        Host.Run(6.5f);
        Assert.Null(ArrowManager.GetNameArrowShow());
    }
}
