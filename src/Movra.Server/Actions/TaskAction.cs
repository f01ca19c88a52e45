namespace Movra.Server;

internal sealed partial class TaskAction : GameAction
{
    private const int EnterKingdom = 38, Gathered = 39, Dance = 55;

    public void getTaskRewardH5()
    {
        GrowthTasks.Claim(Player, Form.Id("id"));
        Reply["task_id"] = Form.Id("id");
        Reply["grow_task"] = GrowthTasks.Handed(Player).DeepClone();
    }

    /// <summary>A deed that only the client sees. The server counts all others itself, and doesn't take a client's word for them.</summary>
    public void setGrowthTask()
    {
        if (Form.Number("type") == EnterKingdom)
            Player.Did(Deed.EnterMap);
        else if (Form.Number("type") == Dance && Player.Tally(Deed.LoverDance) == 0)
            Player.Did(Deed.LoverDance);
        Player.Touch("growth_stat");
    }

    public void checkCollectTaskH5()
    {
        Reply["task_type"] = Gathered;
        Reply["item"] = Player.Data.At($"growth_stat.{Gathered}").Amounts().ToTree();
    }
}
