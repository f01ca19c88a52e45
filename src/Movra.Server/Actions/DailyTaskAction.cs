namespace Movra.Server;

internal sealed class DailyTaskAction : GameAction
{
    public void TaskView() => Player.ShowDailyTasks(Reply);

    public void getDailyTaskReward() => Reply["lord_exp"] = Player.ClaimDailyTask(Form.Id("index"));

    public void openBox()
    {
        CurrenciesAsItems = true;
        Player.OpenDailyChest(Form.Id("index"));
    }
}
