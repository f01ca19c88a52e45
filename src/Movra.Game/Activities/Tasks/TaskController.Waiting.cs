using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

// The bar offers what can be done now: a task whose workers are all busy comes back when the first of them is free.
public partial class TaskController
{
    private const int Unknown = int.MaxValue;

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private bool IsWaiting(TaskObj task) => ReadyAt(task) > Now;

    /// <summary>When a task can be worked on, in server seconds. Its own work is ready as soon as it can be finished for nothing.</summary>
    private int ReadyAt(TaskObj task)
    {
        var free = Object.GetMainActorController().vip_free_time;
        switch ((TASK_SUB_TYPE)task.type)
        {
            case BUILDING or BUILDING_UPGRADE:
                var running = City.BuildingQueueList.Values.OfType<JsonTree>().Where(City.BuildOnUpgrade).ToLookup(
                    entry => City.CurBuildingData(entry.GetString("build_idu")).GetString("build_id") == task.target,
                    static entry => entry.GetInt("time"));
                return running[true].Any() ? running[true].Min() - free : City.GetIdleBuildingQueue() > 0 ? 0 : running[false].Min();
            case INSTITUTE_LV or TECH_LV or FIRST_TECH_LV:
                var end = City.GetBuildById(EnumBuildName.Institute)?.GetInt("end_time") ?? 0;
                return City.TechOnUpgrade(task.target) ? end - free : end;
            case TRAINING_SOLIDER:
                var barracks = City.GetBuildById(TroopRules.Row(task.target).GetString("up_need_build"));
                return Math.Max(barracks?.GetInt("train.time") ?? 0, barracks?.GetInt("upgrade.time") ?? 0);
            case Train_Trap:
                return City.GetTrapdata?.GetInt("end_time") ?? 0;
            case Collection_Res or MONSTER_LV or MONSTER_NUM or LAIR_LV or LAIR_NUM:
                return Object.GetWorldController().marchQueueList.Count < City.GetMarchLimit() ? 0 : Unknown;
            default:
                return 0;
        }
    }

    private void AwaitWork()
    {
        var next = GetGrowTaskList().Where(static task => task.fn != TaskObj.Complete).Select(ReadyAt).Where(static end => end > Now)
            .DefaultIfEmpty(Unknown).Min();
        TimerMgr.instance.SetEndTimeTimer(this, nameof(AwaitWork), next, () => UpdateTask(false));
    }
}
