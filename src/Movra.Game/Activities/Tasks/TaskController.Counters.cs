namespace Movra.Game;

// The counters of growth tasks, stored under "growth_stat". Many features update them.
public partial class TaskController
{
    public int GetGrowTaskProcessValue(TASK_SUB_TYPE type) => Store.GetInt($"growth_stat.{(int)type}");

    public int GetGrowTaskProcessValue(TASK_SUB_TYPE type, string target) =>
        Store.GetInt($"growth_stat.{(int)type}.{target}");

    public void SetGrowTaskProcessValue(TASK_SUB_TYPE type, int value) =>
        Store.UpdatePropertySet(new JsonTree { [$"growth_stat.{(int)type}"] = value });

    public void SetGrowTaskProcessValue(TASK_SUB_TYPE type, string target, int value) =>
        Store.UpdatePropertySet(new JsonTree { [$"growth_stat.{(int)type}.{target}"] = value });

    public void AddGrowTaskProcessValue(TASK_SUB_TYPE type, int amount) =>
        SetGrowTaskProcessValue(type, GetGrowTaskProcessValue(type) + amount);

    public void AddGrowTaskProcessValue(TASK_SUB_TYPE type, string target, int amount) =>
        SetGrowTaskProcessValue(type, target, GetGrowTaskProcessValue(type, target) + amount);

    /// <summary>Reports an action that only the client can notice, so that the server counts it.</summary>
    public void SetGrowthTask(TASK_SUB_TYPE type) => ZubBridge.WithBackgroundRequests(() =>
        GlobalManager.requestMgr.Request("TaskAction.setGrowthTask", JsonTree.Create("type", (int)type), null));

    /// <summary>Asks the server how much of each resource has been gathered, and updates the counters.</summary>
    public void GuideCollection() =>
        GlobalManager.requestMgr.Request("TaskAction.checkCollectTaskH5", new JsonTree(), (_, _, _, reply) =>
        {
            var gathered = reply.GetSubJsonTree("item", JsonTree.Empty);
            foreach (var resource in gathered.GetKeys())
                SetGrowTaskProcessValue((TASK_SUB_TYPE)reply.GetInt("task_type"), resource, gathered.GetInt(resource));
        });
}
