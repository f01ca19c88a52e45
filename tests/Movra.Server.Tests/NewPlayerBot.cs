using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>
/// Plays like a new player and knows only what a client knows. Follows the building tasks, keeps the second builder
/// busy with short upgrades, collects resources, uses items, and spends no diamonds. Every request has to succeed.
/// </summary>
/// <param name="usesStacks">Whether one request may use several speed-up items.</param>
internal sealed partial class NewPlayerBot(TestGame game, bool usesStacks = false)
{
    private const int MaxFreeSpeedUpSeconds = 300;
    private const int CollectionIntervalSeconds = 240;

    private static readonly JsonObject s_buildings = TestGame.Table("building"),
        s_places = TestGame.Table("building_pos"),
        s_limits = TestGame.Table("building_num"), s_tasks = TestGame.Table("task_growth"),
        s_items = TestGame.Table("item");

    private JsonNode _data = null!;
    private long _lastCollection = game.Now;

    public int TasksDone { get; private set; }

    public int Constructions { get; private set; }

    public int CastleLevel => Level("1");

    /// <summary>The current building task; null after the last one.</summary>
    public string? CurrentTask =>
        _data["task_data"]!["grow_task"]!.AsObject().FirstOrDefault(task => (int)s_tasks[task.Key]!["kind"]! == 1).Key;

    private JsonObject City => _data["maincity"]!["building_list"]!.AsObject();

    private IEnumerable<JsonNode> BusyQueues =>
        _data["maincity"]!["queue"]!.AsObject().Select(queue => queue.Value!)
            .Where(queue => (long?)queue["time"] > game.Now);

    /// <summary>Does the next useful thing. Returns false if the player can only wait.</summary>
    public async Task<bool> TryAct()
    {
        _data = await game.Player();
        return CurrentTask is { } task
            && (await ClaimTaskReward(task) || await HireBuilder() || await FinishConstruction()
                || await CollectResources()
                || await WorkOnBuildingTask(s_tasks[task]!));
    }

    private async Task<bool> ClaimTaskReward(string task)
    {
        var row = s_tasks[task]!;
        if (Slots((string)row["target"]!)
            .Count(slot => Level(slot) >= (int)row["target_state"]!) < (int)row["target_num"]!)
            return false;
        TasksDone++;
        return await Do("TaskAction.getTaskRewardH5", ("id", task));
    }

    private async Task<bool> HireBuilder() =>
        Owned("BUILD_HIRE") > 0 && await Do("BuildingAction.buySecondQueue", ("item_id", "BUILD_HIRE"), ("num", 1));

    private async Task<bool> FinishConstruction() =>
        BusyQueues.FirstOrDefault(queue => SecondsLeft(queue) <= MaxFreeSpeedUpSeconds) is { } queue
            && await Do("BuildingAction.freeBuild", ("build_idu", queue["build_idu"]!));

    private async Task<bool> CollectResources()
    {
        if (game.Now - _lastCollection < CollectionIntervalSeconds)
            return false;
        _lastCollection = game.Now;
        return await Do(
            "BuildingAction.win", ("build_list", $"[{string.Join(',', City.Select(building => building.Key))}]"));
    }

    private async Task<bool> WorkOnBuildingTask(JsonNode task)
    {
        var type = (string)task["target"]!;
        if (BusyQueues.FirstOrDefault(queue => Slots(type).Contains((string)queue["build_idu"]!)) is { } running)
            return await SpeedUp(running)
                || await Upgrade(
                    City.Select(building => building.Key).Where(other => other != "1" && Level(other) < CastleLevel)
                        .Where(other =>
                            NextLevel(other) is { } row && (int)row["need_time"]! <= 3 * MaxFreeSpeedUpSeconds)
                        .MinBy(Level));
        if (Slots(type).Count() >= (int)task["target_num"]!)
            return await Upgrade(Slots(type).MaxBy(Level));

        var first = s_buildings[type]!["1"]!;
        var slot = s_places.First(place =>
            City[place.Key] == null && (string?)place.Value!["type"] == (string?)first["type"]
                && int.Parse((string)place.Value["unlock_b1_lv"]!) <= CastleLevel).Key;
        // Conquers islands, because some slots are locked until the player has conquered enough of them.
        for (var level = 1; int.TryParse((string?)s_places[slot]!["dup_id"], out var needed)
            && level <= needed; level++)
            await Do("HighAttackAction.stat", ("id", level), ("status", 1));
        Assert.True(Slots(type).Count() < ((int?)s_limits[CastleLevel.ToString()]![type] ?? 1),
            $"{CurrentTask} asks for a building too many");
        return await StartConstruction(first, "BuildingAction.add", ("index", slot), ("build_id", type));
    }

    private async Task<bool> Upgrade(string? slot) =>
        slot != null
        && await StartConstruction(NextLevel(slot)!, "BuildingAction.buildingUpgrade", ("build_idu", slot));

    private async Task<bool> StartConstruction(JsonNode row, string action, params (string, object)[] fields)
    {
        var queues = _data["maincity"]!["queue"]!;
        var queue = !BusyQueues.Contains(queues["1"]) ? 1
            : !BusyQueues.Contains(queues["2"]) && (long?)queues["2"]?["queue_time"] > game.Now ? 2
            : 0;
        if (queue == 0)
            return false;
        foreach (var (code, amount) in row["need_res"]!.AsObject())
            if ((long)_data["user_info"]!["score"]![code]! < (long)amount!)
                return ItemsWith(code).FirstOrDefault().Id is { } item
                    && await Do("ItemAction.useAllItem", ("itemId", item), ("itemNum", 1));
        Constructions++;
        return await Do(action, [.. fields, ("queue", queue)]);
    }

    /// <summary>Uses the speed-up item that saves the most time without exceeding the time left.</summary>
    private async Task<bool> SpeedUp(JsonNode queue) =>
        ItemsWith("spd_build").Concat(ItemsWith("spd_time")).Where(item => item.Gives < SecondsLeft(queue))
            .OrderByDescending(item => item.Gives)
            .FirstOrDefault() is ({ } id, var gives)
        && await Do("BuildingAction.buildUseItem", ("build_idu", queue["build_idu"]!), ("item_id", id), ("type", 1),
            ("num_item", usesStacks ? Math.Min(Owned(id), (SecondsLeft(queue) - 1) / gives) : 1));

    private async Task<bool> Do(string action, params (string, object)[] fields) =>
        await game.Ok(action, fields) != null;

    private IEnumerable<(string Id, long Gives)> ItemsWith(string effect) => _data["bagView"]!["item_list"]!.AsObject()
        .Select(item => (item.Key, (long?)s_items[item.Key]!["effect"]?[effect] ?? 0)).Where(item => item.Item2 > 0);

    private int Owned(string item) => (int?)_data["bagView"]!["item_list"]![item] ?? 0;

    private long SecondsLeft(JsonNode queue) => (long)queue["time"]! - game.Now;

    private IEnumerable<string> Slots(string type) =>
        City.Where(building => (string?)building.Value!["build_id"] == type).Select(building => building.Key);

    private bool IsUpgrading(string slot) => BusyQueues.Any(queue => (string?)queue["build_idu"] == slot);

    private int Level(string slot) => (int)City[slot]!["build_lv"]! - (IsUpgrading(slot) ? 1 : 0);

    private JsonNode? NextLevel(string slot) =>
        IsUpgrading(slot) ? null : s_buildings[(string)City[slot]!["build_id"]!]![(Level(slot) + 1).ToString()];
}
