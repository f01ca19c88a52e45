using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Hud;

/// <summary>What the player is to do next, with a real server.</summary>
public sealed class TaskBarTests() : ServerTest("""{"maincity":{"building_list":{"1":{"build_lv":2}}}}""")
{
    [Fact]
    public void Finished_task_is_claimed_once_and_the_next_one_comes()
    {
        var player = EnterGame();
        UIMain.Show(false);
        Host.Run(0.2f);
        var main = UIMgr.instance.GetUI("UIMainUI")!.GetComponent<UIMain>()!;
        var store = player.GetPropController();
        var diamonds = store.GetInt("user_info.score.D");
        Assert.Contains("(1/1)", main.xLabel("desc")!.Text);
        Assert.True(main.xSubObject("task/box")!.ActiveSelf);

        PointerEvents.Current.ClickOn(main.xSubObject("task")!);
        WaitFor(() => player.GetTaskController().m_curTask?.m_id == "GD_401");
        Host.Run(0.1f);

        Assert.Equal(diamonds + 30, store.GetInt("user_info.score.D"));
        Assert.Contains("(0/1)", main.xLabel("desc")!.Text);
        Assert.Equal("msg_impossible_check", Ask("TaskAction.getTaskRewardH5", "type", 3, "id", "GD_1").error);
        Assert.Equal("msg_impossible_check", Ask("TaskAction.getTaskRewardH5", "type", 3, "id", "GD_2").error);
    }

    [Fact]
    public void Arrow_leads_new_players_to_the_task_bar()
    {
        var player = EnterGame();
        Run<object>(Game.GotoStateAsync("City", new JsonTree()));
        WaitFor(() => !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        Host.Run(6.5f);
        Assert.Equal("task", ArrowManager.GetNameArrowShow());

        UIMgr.instance.ShowUI("OtherUI");
        Host.Run(0.2f);
        Assert.Null(ArrowManager.GetNameArrowShow());
        UIMgr.instance.CloseUI("OtherUI");
        Host.Run(0.5f);
        Assert.Equal("task", ArrowManager.GetNameArrowShow());

        player.GetPropController().SetInt("maincity.building_list.1.build_lv", 3);
        Host.Run(6.5f);
        Assert.Null(ArrowManager.GetNameArrowShow());
    }
}
