using Movra.Rules;
using System.Text.Json.Nodes;
using Xunit.Abstractions;

namespace Movra.Server.Tests;

/// <summary>
/// Checks that new players always have something to do, and that every building can be upgraded to its highest level.
/// </summary>
public class FirstDaysTests(ITestOutputHelper output)
{
    /// <summary>The time between the player's attempts to do something.</summary>
    private const int SecondsPerAction = 10;

    [Fact]
    public async Task The_first_hour_always_has_something_to_do()
    {
        await using var game = await TestGame.Start();
        var (bot, start) = (new NewPlayerBot(game), game.Now);
        var (lastAction, longestWait, castleLevel) = (start, 0L, 1);
        for (; game.Now < start + 3600; game.Advance(SecondsPerAction))
        {
            if (await bot.TryAct())
                lastAction = game.Now;
            longestWait = Math.Max(longestWait, game.Now - lastAction);
            if (bot.CastleLevel > castleLevel)
                output.WriteLine(
                    $"minute {(game.Now - start) / 60}: castle {castleLevel = bot.CastleLevel}, {bot.TasksDone} tasks");
        }
        var resources = (await game.GetPlayerData())["user_info"]!["score"]!.ToJsonString();
        output.WriteLine(
            $"{bot.Constructions} constructions, {bot.TasksDone} tasks, longest wait {longestWait} s, {resources}");
        Assert.InRange(bot.CastleLevel, 6, 9);
        Assert.InRange(bot.TasksDone, 30, 55);
        Assert.InRange(longestWait, 0, 180);
    }

    [Fact]
    public async Task All_growth_tasks_can_be_done_without_diamonds()
    {
        await using var game = await TestGame.Start();
        var (bot, start) = (new NewPlayerBot(game), game.Now);
        do
        {
            if (!await bot.TryAct())
                game.Advance(3600);
            Assert.True(game.Now < start + 10 * 86400, $"{bot.CurrentTask} is a dead end");
        }
        while (bot.CurrentTask != null);
        output.WriteLine($"castle {bot.CastleLevel} after {(game.Now - start) / 3600} hours");
        Assert.Equal(TestGame.Table("task_growth").Count(task => (int)task.Value!["kind"]! == 1), bot.TasksDone);
    }

    [Fact]
    public void Every_building_level_can_be_reached_and_costs_no_less_than_the_previous_level()
    {
        var table = TestGame.Table("building");
        var remainingLevels = table.ToDictionary(type => type.Key, type => new Queue<(int Level, JsonNode Row)>(
            type.Value!.AsObject().Select(level => (int.Parse(level.Key), level.Value!))
                .OrderBy(level => level.Item1)));
        var reachedLevels = table.ToDictionary(type => type.Key, _ => 0);
        while (remainingLevels.FirstOrDefault(type =>
                type.Value.TryPeek(out var next)
                && GetMembers(next.Row, "need_build")
                    .All(requirement => reachedLevels[requirement.Key] >= (int)requirement.Value!))
            is (var type, { } nextLevels))
        {
            var (level, row) = nextLevels.Dequeue();
            if (table[type]![reachedLevels[type].ToString()] is { } previousRow)
            {
                Assert.True(level == reachedLevels[type] + 1
                    && (long)row["need_time"]! > (long)previousRow["need_time"]!,
                    $"the time of {type} {level}");
                Assert.All(GetMembers(previousRow, "need_res"),
                    cost => Assert.True(
                        (long?)row["need_res"]![cost.Key] >= (long)cost.Value!, $"{cost.Key} for {type} {level}"));
            }
            reachedLevels[type] = level;
        }
        Assert.Empty(remainingLevels.Where(type => type.Value.Count > 0).Select(type => type.Key));

        static JsonObject GetMembers(JsonNode row, string column) => row[column] as JsonObject ?? [];
    }

    [Fact]
    public void Each_castle_level_unlocks_as_many_slots_as_buildings()
    {
        var (buildings, limits) = (TestGame.Table("building"), TestGame.Table("building_num"));
        foreach (var (castleLevel, maxCounts) in limits)
            foreach (var slotGroup in TestGame.Table("building_pos").GroupBy(slot => (string)slot.Value!["type"]!)
                .Where(slotGroup => slotGroup.Count() > 1))
            {
                var unlockedSlots =
                    slotGroup.Count(slot => int.Parse((string)slot.Value!["unlock_b1_lv"]!) <= int.Parse(castleLevel));
                var neededSlots = buildings
                    .Where(type => type.Value![$"{BuildingRule.FirstLevel(type.Key)}"] is { } firstLevel
                        && (string?)firstLevel["type"] == slotGroup.Key
                        && (int)firstLevel["need_build"]!["B1"]! <= int.Parse(castleLevel))
                    .Sum(type => (int?)maxCounts![type.Key] ?? 1);
                Assert.Equal((castleLevel, slotGroup.Key, unlockedSlots), (castleLevel, slotGroup.Key, neededSlots));
            }
    }
}
