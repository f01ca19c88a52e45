namespace Movra.Game;

// The counters of growth tasks, which are updated by many features. The store keeps them in "growth_stat".
public partial class TaskController
{
    public int GetGrowTaskProcessValue(TASK_SUB_TYPE sub) => Store.GetInt($"growth_stat.{(int)sub}");

    public int GetGrowTaskProcessValue(TASK_SUB_TYPE sub, string target) =>
        Store.GetInt($"growth_stat.{(int)sub}.{target}");

    public void SetGrowTaskProcessValue(TASK_SUB_TYPE sub, int n) =>
        Store.UpdatePropertySet(new JsonTree { [$"growth_stat.{(int)sub}"] = n });

    public void SetGrowTaskProcessValue(TASK_SUB_TYPE sub, string target, int n) =>
        Store.UpdatePropertySet(new JsonTree { [$"growth_stat.{(int)sub}.{target}"] = n });

    public void AddGrowTaskProcessValue(TASK_SUB_TYPE sub, int n) =>
        SetGrowTaskProcessValue(sub, GetGrowTaskProcessValue(sub) + n);

    public void AddGrowTaskProcessValue(TASK_SUB_TYPE sub, string target, int n) =>
        SetGrowTaskProcessValue(sub, target, GetGrowTaskProcessValue(sub, target) + n);

    /// <summary>Reports an action that only the client can notice, so that the server counts it.</summary>
    public void SetGrowthTask(TASK_SUB_TYPE sub) => ZubBridge.WithBackgroundRequests(() =>
        GlobalManager.requestMgr.Request("TaskAction.setGrowthTask", JsonTree.Create("type", (int)sub), null));

    /// <summary>Asks the server how much of each resource has been gathered, and updates the counters.</summary>
    public void GuideCollection() =>
        GlobalManager.requestMgr.Request("TaskAction.checkCollectTaskH5", new JsonTree(), (_, _, _, reply) =>
        {
            var gathered = reply.GetSubJsonTree("item", JsonTree.Empty);
            foreach (var resource in gathered.GetKeys())
                SetGrowTaskProcessValue((TASK_SUB_TYPE)reply.GetInt("task_type"), resource, gathered.GetInt(resource));
        });
}
