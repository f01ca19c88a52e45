namespace Movra.Game.Tests.Tasks;

public sealed class TaskJumpTests() : ServerTest(stage: "mid")
{
    // By type: the screen that opens, or what the arrow points at after a ">".
    private const string Growth = "1 >fireBtnPoint,3 BuildBuildingInfoUI";

    private static UIMgr Screens => UIMgr.instance;

    [Fact]
    public void Each_kind_of_task_leads_to_where_it_is_done()
    {
        var tasks = EnterGame().GetTaskController()!;
        var growth = ConfigManager.GetConfig("task_growth")!.GetKeys().Select(tasks.GetTaskObj).Reverse().DistinctBy(task => task.type)
            .OrderBy(task => task.type).Select(task => $"{task.type} {Follow(() => TaskManager.instance.JumpGrowTask(task))}");
        var daily = ConfigManager.GetConfig("task_daily")!.Branches().Select(task => task.Row.GetInt("type")).Order()
            .Select(type => $"{type} {Follow(() => TaskManager.instance.JumpDailyTask(type))}");
        Assert.Fail(string.Join(", ", growth) + "\n" + string.Join(", ", daily) + "\n" + string.Join("\n", Logged.Where(l => l.Kind >= Engine.LogKind.Error).Select(l => l.Text)));
    }

    private string Follow(Action jump)
    {
        TaskManager.instance.waitTask = null;
        Screens.ResetAllUI();
        Game.GotoState("City", true, new JsonTree());
        Settle();
        ArrowManager.RemoveArrow();
        jump();
        Settle();
        return ArrowManager.GetNameArrowShow() is { } target && !Screens.alreadyShowPanel() && UIMain.inCity && !Screens.IsUIActive(UICityMenu.Screen)
            ? ">" + target
            : Screens.GetCurrentUI()?.uiName ?? "";
    }

    private void Settle()
    {
        for (var round = 0; round < 4; round++)
        {
            WaitFor(() => Game.currentState!.isStartOK && !GlobalManager.requestMgr.isBusy && Screens.openingUILoadingCount == 0);
            Host.Run(0.8f, 0.05f);
        }
    }
}
