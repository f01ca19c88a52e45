namespace Movra.Game;

public partial class ZubCityController
{
    private const int SecondQueue = 2;

    /// <summary>How many building queues the player may use.</summary>
    public int s_cur_can_ues_queue_count
    {
        get
        {
            var count = 1;
            for (var queue = SecondQueue; queue <= BuildingQueueList.Count; queue++)
                if (IsQueueActive(GetBuildQueueData(queue)))
                    count++;
            return count;
        }
    }

    /// <summary>
    /// Whether the player can hire the second builder, who may still be busy after his last rental has ended.
    /// </summary>
    public bool CanBuyBuildQueue =>
        s_cur_can_ues_queue_count <= 1 && !BuildOnUpgrade(GetBuildQueueData(SecondQueue))
            && Object.GetFeatureController().CheckFeatureIsUnlock("BUILD_HIRE");

    /// <summary>Returns the queue with the given number, or null.</summary>
    public JsonTree? GetBuildQueueData(int queue) => Store.GetSubJsonTree("maincity.queue." + Text(queue));

    /// <summary>Returns the queue that is building in a slot or was the last to do so, or null.</summary>
    public JsonTree? GetBuildQueueData(string slotId)
    {
        foreach (var (key, value) in BuildingQueueList)
        {
            if (value is not JsonTree entry || entry.GetString("build_idu") != slotId)
                continue;
            entry.SetInt("queue", int.Parse(key, CultureInfo.InvariantCulture));
            return entry;
        }
        return null;
    }

    public int GetBuildQueue(string slotId) => GetBuildQueueData(slotId)?.GetInt("queue") ?? 0;

    /// <summary>Returns the queue that is building in a slot at the moment, or null.</summary>
    public JsonTree? TryGetBuildOnUpgradeQueenData(string? slotId) =>
        !string.IsNullOrEmpty(slotId) && GetBuildQueueData(slotId) is { } entry && BuildOnUpgrade(entry)
            ? entry
            : null;

    /// <summary>Whether a queue is building at the moment.</summary>
    public bool BuildOnUpgrade(JsonTree? queue) => queue is not null && Now < queue.GetInt("time");

    /// <summary>Whether the first building of a type is under construction.</summary>
    public bool BuildOnUpgrade(string buildingType) =>
        buildingType.Length > 0 && TryGetBuildOnUpgradeQueenData(GetBuildIduById(buildingType)) is not null;

    /// <summary>Whether the building in a slot is under construction.</summary>
    public bool BuildOnUpgrade(int slotId) => TryGetBuildOnUpgradeQueenData(Text(slotId)) is not null;

    public bool BuildingIsInQueue(string slotId) =>
        TryGetBuildOnUpgradeQueenData(slotId) is { } entry && entry.GetInt("time") - Now > 0;

    /// <summary>Whether any building of a type is under construction.</summary>
    public bool IsBuilding(string buildingType) => BuildingQueueList.Values.OfType<JsonTree>().Any(entry =>
        BuildOnUpgrade(entry) && entry.GetString("build_idu") is { Length: > 0 } slotId
            && CurBuildingData(slotId).GetString("build_id") == buildingType);

    /// <summary>Whether a queue is rented at the moment.</summary>
    public bool IsQueueActive(JsonTree? queue) => queue is not null && Now < queue.GetInt("queue_time", -1);

    /// <summary>Returns the number of an idle queue, or 0 if there is none.</summary>
    public int GetIdleBuildingQueue()
    {
        if (!BuildOnUpgrade(GetBuildQueueData(1)))
            return 1;
        var second = GetBuildQueueData(SecondQueue);
        return !BuildOnUpgrade(second) && IsQueueActive(second) ? SecondQueue : 0;
    }

    public int GetBuildQueueActiveTime(int queue) => GetBuildQueueActiveTime(GetBuildQueueData(queue));

    /// <summary>Returns the seconds until the queue's construction or its rental ends, whichever is later.</summary>
    public int GetBuildQueueActiveTime(JsonTree? queue)
    {
        if (queue is null)
            return 0;
        var (constructionSeconds, rentalSeconds) = (queue.GetInt("time") - Now, queue.GetInt("queue_time", -1) - Now);
        return Math.Max(0, IsQueueActive(queue) && constructionSeconds < rentalSeconds
            ? rentalSeconds : constructionSeconds);
    }

    /// <summary>Sets the time when a queue's construction ends.</summary>
    public void SetBuildingQueueTime(int queue, int time)
    {
        if (GlobalManager.main_actor != null)
            Store.UpdatePropertySet(new JsonTree { [$"maincity.queue.{queue}.time"] = time });
    }

    public void UpdateBuildQueueData(JsonTree data, string slotId) =>
        UpdateBuildQueueData(data.GetInt("end_time"), slotId);

    /// <summary>Sets the time when the construction in a slot ends.</summary>
    public void UpdateBuildQueueData(int endTime, string slotId)
    {
        if (GetBuildQueue(slotId) is not (> 0 and var queue))
            return;
        if (Now >= endTime)
            RemoveUnionHelp(HelpBuilding, slotId);
        SetBuildingQueueTime(queue, endTime);
    }

    /// <summary>Removes the requests for alliance help with constructions that have ended.</summary>
    public void CheckBuildUpgradeOver()
    {
        var seen = new HashSet<string>();
        foreach (var entry in BuildingQueueList.Values.OfType<JsonTree>().ToList())
            if (!BuildOnUpgrade(entry) && entry.GetString("build_idu") is { Length: > 0 } slotId && seen.Add(slotId))
                RemoveUnionHelp(HelpBuilding, slotId);
    }
}
