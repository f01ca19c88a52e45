namespace Movra.Server;

internal sealed class DailyTaskAction : GameAction
{
    public void TaskView() => new DailyTasks(Player).FillView(Reply);

    public void getDailyTaskReward() => Reply["lord_exp"] = new DailyTasks(Player).Claim(Form.Id("index"));

    public void openBox()
    {
        ListsCurrenciesAsItems = true;
        new DailyTasks(Player).OpenChest(Form.Id("index"));
    }
}
