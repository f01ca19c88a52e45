using Movra.Rules;
using System.Text.Json.Nodes;
using Xunit.Abstractions;

namespace Movra.Server.Tests;

/// <summary>
/// Checks that new players always have something to do, and that every building can be upgraded to its highest level.
/// </summary>
public class FirstDaysTests(ITestOutputHelper output)
{
    /// <summary>
    /// How long each action takes the player, and how often he looks for something to do while he waits.
    /// </summary>
    private const int SecondsPerAction = 10;

    [Fact]
    public async Task The_first_hour_always_has_something_to_do()
    {
        await using var game = await TestGame.Start();
        var (player, start) = (new NewPlayerBot(game), game.Now);
        var (lastAction, longestWait, castle) = (start, 0L, 1);
        for (; game.Now < start + 3600; game.Advance(SecondsPerAction))
        {
            if (await player.TryAct())
                lastAction = game.Now;
            longestWait = Math.Max(longestWait, game.Now - lastAction);
            if (player.CastleLevel > castle)
                output.WriteLine(
                    $"minute {(game.Now - start) / 60}: castle {castle = player.CastleLevel}, {player.TasksDone} tasks");
        }
        var goods = (await game.Player())["user_info"]!["score"]!.ToJsonString();
        output.WriteLine(
            $"{player.Constructions} constructions, {player.TasksDone} tasks, longest wait {longestWait} s, {goods}");
        Assert.InRange(player.CastleLevel, 6, 9);
        Assert.InRange(player.TasksDone, 30, 55);
        Assert.InRange(longestWait, 0, 180);
    }

    [Fact]
    public async Task All_growth_tasks_can_be_done_without_diamonds()
    {
        await using var game = await TestGame.Start();
        var (player, start) = (new NewPlayerBot(game), game.Now);
        do
        {
            if (!await player.TryAct())
                game.Advance(3600);
            Assert.True(game.Now < start + 10 * 86400, $"{player.CurrentTask} is a dead end");
        }
        while (player.CurrentTask != null);
        output.WriteLine($"castle {player.CastleLevel} after {(game.Now - start) / 3600} hours");
        Assert.Equal(TestGame.Table("task_growth").Count(task => (int)task.Value!["kind"]! == 1), player.TasksDone);
    }

    [Fact]
    public void Every_building_level_can_be_reached_and_costs_no_less_than_the_previous_level()
    {
        var table = TestGame.Table("building");
        var remaining = table.ToDictionary(type => type.Key, type => new Queue<(int Level, JsonNode Row)>(
            type.Value!.AsObject().Select(level => (int.Parse(level.Key), level.Value!))
                .OrderBy(level => level.Item1)));
        var reached = table.ToDictionary(type => type.Key, _ => 0);
        while (remaining.FirstOrDefault(type =>
                type.Value.TryPeek(out var next)
                && Members(next.Row, "need_build").All(need => reached[need.Key] >= (int)need.Value!))
            is (var type, { } levels))
        {
            var (level, row) = levels.Dequeue();
            if (table[type]![reached[type].ToString()] is { } before)
            {
                Assert.True(level == reached[type] + 1 && (long)row["need_time"]! > (long)before["need_time"]!,
                    $"the time of {type} {level}");
                Assert.All(Members(before, "need_res"),
                    cost => Assert.True(
                        (long?)row["need_res"]![cost.Key] >= (long)cost.Value!, $"{cost.Key} for {type} {level}"));
            }
            reached[type] = level;
        }
        Assert.Empty(remaining.Where(type => type.Value.Count > 0).Select(type => type.Key));

        static JsonObject Members(JsonNode row, string column) => row[column] as JsonObject ?? [];
    }

    [Fact]
    public void Each_castle_level_unlocks_as_many_slots_as_buildings()
    {
        var (buildings, limits) = (TestGame.Table("building"), TestGame.Table("building_num"));
        foreach (var (castle, allowed) in limits)
            foreach (var kind in TestGame.Table("building_pos").GroupBy(place => (string)place.Value!["type"]!)
                .Where(kind => kind.Count() > 1))
            {
                var unlockedSlots =
                    kind.Count(place => int.Parse((string)place.Value!["unlock_b1_lv"]!) <= int.Parse(castle));
                var neededSlots = buildings
                    .Where(type => type.Value![$"{BuildingRule.FirstLevel(type.Key)}"] is { } first
                        && (string?)first["type"] == kind.Key
                        && (int)first["need_build"]!["B1"]! <= int.Parse(castle))
                    .Sum(type => (int?)allowed![type.Key] ?? 1);
                Assert.Equal((castle, kind.Key, unlockedSlots), (castle, kind.Key, neededSlots));
            }
    }
}
