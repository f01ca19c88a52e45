namespace Movra.Server;

internal sealed partial class TaskAction : GameAction
{
    private const int Gathered = 39;

    private static readonly Dictionary<long, string> s_seen = new() { [37] = Deed.Rename, [38] = Deed.EnterMap,
        [55] = Deed.LoverDance };

    public void getTaskRewardH5()
    {
        GrowthTasks.Claim(Player, Form.Id("id"));
        Reply["task_id"] = Form.Id("id");
        Reply["grow_task"] = GrowthTasks.Handed(Player).DeepClone();
    }

    /// <summary>
    /// A deed that only the client sees, such as a look at the lord's new name, counts once. The server counts all
    /// others itself, and doesn't take a client's word for them.
    /// </summary>
    public void setGrowthTask()
    {
        if (s_seen.TryGetValue(Form.Int("type"), out var deed) && Player.Tally(deed) == 0)
            Player.CountDeed(deed);
        Player.MarkChanged("growth_stat");
    }

    public void checkCollectTaskH5()
    {
        Reply["task_type"] = Gathered;
        Reply["item"] = Player.Data.At($"growth_stat.{Gathered}").Amounts().ToTree();
    }
}
