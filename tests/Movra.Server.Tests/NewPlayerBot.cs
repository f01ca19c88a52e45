/*
 * Plays the building tasks step by step. TryAct loads the player's data and tries its steps in a
 * fixed order until one returns true; callers repeat it while it does, so that each decision rests
 * on fresh data. All helpers read that one copy in _playerData, and all waiting is measured
 * against game.Now. Constructions go through StartConstruction, which picks a free queue and
 * checks the costs before it sends anything.
 */
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>
/// Plays like a new player: follows the building tasks, keeps the second builder busy with short upgrades, collects
/// resources, uses items, and spends no diamonds.
/// </summary>
/// <param name="usesSeveralSpeedUps">Whether one request may use several speed-up items.</param>
internal sealed partial class NewPlayerBot(TestGame game, bool usesSeveralSpeedUps = false)
{
    /// <summary>
    /// A construction with at most this much time left is finished for free. Side upgrades may take
    /// three times as long.
    /// </summary>
    private const int MaxFreeSpeedUpSeconds = 300;
    private const int CollectionIntervalSeconds = 240;

    private static readonly JsonObject s_buildings = TestGame.Table("building"),
        s_slots = TestGame.Table("building_pos"),
        s_buildingLimits = TestGame.Table("building_num"), s_tasks = TestGame.Table("task_growth"),
        s_items = TestGame.Table("item");

    private JsonNode _playerData = null!;
    /// <summary>
    /// Starts at the bot's creation, so the first collection happens one interval later.
    /// </summary>
    private long _lastCollection = game.Now;

    public int TasksDone { get; private set; }

    public int Constructions { get; private set; }

    public int CastleLevel => GetLevel("1");

    /// <summary>The current building task, or null after the last one.</summary>
    public string? CurrentTask =>
        _playerData["task_data"]!["grow_task"]!.AsObject().FirstOrDefault(task => (int)s_tasks[task.Key]!["kind"]! == 1)
            .Key;

    private JsonObject Buildings => _playerData["maincity"]!["building_list"]!.AsObject();

    /// <summary>
    /// A queue counts as busy while its end time lies ahead. One without a time is idle, since
    /// comparing null yields false.
    /// </summary>
    private IEnumerable<JsonNode> BusyQueues =>
        _playerData["maincity"]!["queue"]!.AsObject().Select(queue => queue.Value!)
            .Where(queue => (long?)queue["time"] > game.Now);

    /// <summary>Does the next useful thing. Returns false if the player can only wait.</summary>
    public async Task<bool> TryAct()
    {
        _playerData = await game.GetPlayerData();
        // "||" stops at the first step that returns true, so at most one succeeds per load. The
        // reward comes first because claiming it changes the current task.
        return CurrentTask is { } task
            && (await ClaimTaskReward(task) || await HireBuilder() || await FinishConstruction()
                || await CollectResources()
                || await WorkOnBuildingTask(s_tasks[task]!));
    }

    private async Task<bool> ClaimTaskReward(string task)
    {
        var row = s_tasks[task]!;
        // Counts the buildings that have reached the wanted level. If a task wants 2 at level 3
        // and the levels are 4 and 2, only one counts and nothing is claimed.
        if (FindSlots((string)row["target"]!)
            .Count(slot => GetLevel(slot) >= (int)row["target_state"]!) < (int)row["target_num"]!)
            return false;
        TasksDone++;
        return await Request("TaskAction.getTaskRewardH5", ("id", task));
    }

    private async Task<bool> HireBuilder() =>
        CountOwned("BUILD_HIRE") > 0
        && await Request("BuildingAction.buySecondQueue", ("item_id", "BUILD_HIRE"), ("num", 1));

    private async Task<bool> FinishConstruction() =>
        BusyQueues.FirstOrDefault(queue => SecondsLeft(queue) <= MaxFreeSpeedUpSeconds) is { } queue
            && await Request("BuildingAction.freeBuild", ("build_idu", queue["build_idu"]!));

    private async Task<bool> CollectResources()
    {
        // Without this pause the method would return true on every call, and a caller that repeats
        // TryAct until it returns false would never finish.
        if (game.Now - _lastCollection < CollectionIntervalSeconds)
            return false;
        _lastCollection = game.Now;
        return await Request(
            "BuildingAction.win", ("build_list", $"[{string.Join(',', Buildings.Select(building => building.Key))}]"));
    }

    private async Task<bool> WorkOnBuildingTask(JsonNode task)
    {
        var type = (string)task["target"]!;
        // When the task's building is already under way, speeds it up. If no item fits, the other
        // builder gets the lowest building that is below the castle's level and needs at most 900
        // seconds. MinBy returns null if there is none, which Upgrade turns into false.
        if (BusyQueues.FirstOrDefault(queue => FindSlots(type).Contains((string)queue["build_idu"]!)) is { } busyQueue)
            return await SpeedUp(busyQueue)
                || await Upgrade(
                    Buildings.Select(building => building.Key)
                        .Where(otherSlot => otherSlot != "1" && GetLevel(otherSlot) < CastleLevel)
                        .Where(otherSlot =>
                            FindNextLevel(otherSlot) is { } row && (int)row["need_time"]! <= 3 * MaxFreeSpeedUpSeconds)
                        .MinBy(GetLevel));
        // With enough buildings of the type, raises the highest one, which is closest to the
        // wanted level. Otherwise the code below adds another.
        if (FindSlots(type).Count() >= (int)task["target_num"]!)
            return await Upgrade(FindSlots(type).MaxBy(GetLevel));

        var firstLevel = s_buildings[type]!["1"]!;
        // The slot must be empty, of the building's type and unlocked at the current castle level.
        // First throws if no slot qualifies.
        var slot = s_slots.First(candidate =>
            Buildings[candidate.Key] == null && (string?)candidate.Value!["type"] == (string?)firstLevel["type"]
                && int.Parse((string)candidate.Value["unlock_b1_lv"]!) <= CastleLevel).Key;
        // Conquers islands, because some slots are locked until the player has conquered a certain number of them.
        for (var island = 1; int.TryParse((string?)s_slots[slot]!["dup_id"], out var neededIslands)
            && island <= neededIslands; island++)
            await Request("HighAttackAction.stat", ("id", island), ("status", 1));
        // Types without an entry for this castle level are limited to one building.
        Assert.True(FindSlots(type).Count() < ((int?)s_buildingLimits[CastleLevel.ToString()]![type] ?? 1),
            $"{CurrentTask} asks for a building too many");
        return await StartConstruction(firstLevel, "BuildingAction.add", ("index", slot), ("build_id", type));
    }

    /// <summary>
    /// A given slot must have a next level and must not be under construction, because
    /// FindNextLevel returns null in both cases.
    /// </summary>
    private async Task<bool> Upgrade(string? slot) =>
        slot != null
        && await StartConstruction(FindNextLevel(slot)!, "BuildingAction.buildingUpgrade", ("build_idu", slot));

    private async Task<bool> StartConstruction(JsonNode levelRow, string action, params (string, object)[] fields)
    {
        var queues = _playerData["maincity"]!["queue"]!;
        // Prefers the first queue. The second is usable only while its hiring time lasts. Contains
        // compares references, which works because both sides come from the same _playerData.
        var queue = !BusyQueues.Contains(queues["1"]) ? 1
            : !BusyQueues.Contains(queues["2"]) && (long?)queues["2"]?["queue_time"] > game.Now ? 2
            : 0;
        if (queue == 0)
            return false;
        // At the first resource that is short, uses one matching item and returns true, so the
        // construction is tried again after the next load. Without an item it returns false, and
        // the player has to wait.
        foreach (var (resource, amount) in levelRow["need_res"]!.AsObject())
            if ((long)_playerData["user_info"]!["score"]![resource]! < (long)amount!)
                return FindItemsWith(resource).FirstOrDefault().Id is { } item
                    && await Request("ItemAction.useAllItem", ("itemId", item), ("itemNum", 1));
        Constructions++;
        return await Request(action, [.. fields, ("queue", queue)]);
    }

    /// <summary>Uses the speed-up item that saves the most time without exceeding the time left.</summary>
    private async Task<bool> SpeedUp(JsonNode queue) =>
        FindItemsWith("spd_build").Concat(FindItemsWith("spd_time")).Where(item => item.Amount < SecondsLeft(queue))
            .OrderByDescending(item => item.Amount)
            .FirstOrDefault() is ({ } id, var seconds)
        && await Request("BuildingAction.buildUseItem", ("build_idu", queue["build_idu"]!), ("item_id", id),
            ("type", 1),
            ("num_item", usesSeveralSpeedUps ? Math.Min(CountOwned(id), (SecondsLeft(queue) - 1) / seconds) : 1));

    private async Task<bool> Request(string action, params (string, object)[] fields) =>
        await game.CallOk(action, fields) != null;

    /// <summary>
    /// Yields the item's amount of the given effect. Items without it count as 0 and are dropped.
    /// </summary>
    private IEnumerable<(string Id, long Amount)> FindItemsWith(string effect) =>
        _playerData["bagView"]!["item_list"]!.AsObject()
        .Select(item => (item.Key, (long?)s_items[item.Key]!["effect"]?[effect] ?? 0)).Where(item => item.Item2 > 0);

    private int CountOwned(string item) => (int?)_playerData["bagView"]!["item_list"]![item] ?? 0;

    /// <summary>
    /// SpeedUp takes only items that save less than this. With several per request it subtracts 1
    /// first: 600 seconds left and items of 60 give 599 / 60 = 9 items, so that none is wasted on
    /// the end.
    /// </summary>
    private long SecondsLeft(JsonNode queue) => (long)queue["time"]! - game.Now;

    private IEnumerable<string> FindSlots(string type) =>
        Buildings.Where(building => (string?)building.Value!["build_id"] == type).Select(building => building.Key);

    private bool IsUpgrading(string slot) => BusyQueues.Any(queue => (string?)queue["build_idu"] == slot);

    /// <summary>
    /// The stored level already includes the one under construction, so it is reduced by 1 until
    /// that is finished: a stored 5 counts as 4, and a brand-new building as 0.
    /// </summary>
    private int GetLevel(string slot) => (int)Buildings[slot]!["build_lv"]! - (IsUpgrading(slot) ? 1 : 0);

    /// <summary>
    /// Null while the building is being upgraded, and also when the table has no row after its
    /// current level.
    /// </summary>
    private JsonNode? FindNextLevel(string slot) =>
        IsUpgrading(slot) ? null : s_buildings[(string)Buildings[slot]!["build_id"]!]![(GetLevel(slot) + 1).ToString()];
}
