namespace Movra.Server;

internal sealed partial class TaskAction : GameAction
{
    private const int GatheringTask = 39;

    private static readonly Dictionary<long, string> s_clientDeeds = new() { [37] = Deed.Rename, [38] = Deed.EnterMap,
        [55] = Deed.LoverDance };

    public void getTaskRewardH5()
    {
        GrowthTasks.Claim(Player, Form.Id("id"));
        Reply["task_id"] = Form.Id("id");
        Reply["grow_task"] = GrowthTasks.CurrentTasks(Player).DeepClone();
    }

    /// <summary>
    /// Counts a deed that only the client can see, such as opening the map, but only once. The server counts all other
    /// deeds itself and ignores what clients report about them.
    /// </summary>
    public void setGrowthTask()
    {
        if (s_clientDeeds.TryGetValue(Form.Int("type"), out var deed) && Player.GetTally(deed) == 0)
            Player.CountDeed(deed);
        Player.MarkChanged("growth_stat");
    }

    /// <summary>Returns how much of each resource the player has gathered.</summary>
    public void checkCollectTaskH5()
    {
        Reply["task_type"] = GatheringTask;
        Reply["item"] = Player.Data.At($"growth_stat.{GatheringTask}").Amounts().ToTree();
    }
}
